#include "runtime/store/DeviceId.hpp"

#include <cerrno>

#include "runtime/file/Encoding.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/store/StoreFile.hpp"

namespace rt {

std::string storedDeviceId() {
    constexpr std::size_t LENGTH = 16;
    const Path file = folders().storage / "device-id";
    Result<Bytes> known = file::read(file);
    if (!known && known.error().id != ENOENT) file::giveUp(known.error());
    if (known)  // a damaged id is replaced
        if (auto bytes = fromHex(asText(*known)); bytes && bytes->size() == LENGTH)
            return std::string(asText(*known));
    std::string id = newId();
    if (file::Failure failure = file::write(file, asBytes(id))) log(Level::error, "Tools", failure->what());
    return id;
}

}  // namespace rt
