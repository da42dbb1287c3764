#include "runtime/store/DeviceId.hpp"

#include "runtime/file/Encoding.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

std::string storedDeviceId() {
    constexpr std::size_t LENGTH = 16;
    const Path file = folders().storage / "device-id";
    if (Result<Bytes> known = file::read(file))  // may be damaged
        if (auto bytes = fromHex(asText(*known)); bytes && bytes->size() == LENGTH)
            return std::string(asText(*known));
    std::string id = newId();
    if (file::Failure failure = file::write(file, asBytes(id))) log(Level::error, "Tools", failure->what());
    return id;
}

}  // namespace rt
