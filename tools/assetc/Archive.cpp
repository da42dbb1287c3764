#include "Archive.hpp"

#include <zip.h>

#include <zlib.h>

#include "Fault.hpp"

namespace assetc {
namespace {

bool holds(const std::filesystem::path& archive, const std::map<std::string, std::string>& files) {
    zip_t* zip = zip_open(archive.c_str(), ZIP_RDONLY, nullptr);
    if (!zip) return false;
    bool isSame = zip_get_num_entries(zip, 0) == static_cast<zip_int64_t>(files.size());
    for (const auto& [name, content] : files) {
        zip_stat_t entry;
        isSame = isSame && zip_stat(zip, name.c_str(), 0, &entry) == 0 && entry.size == content.size() &&
                 entry.crc == crc32_z(0, reinterpret_cast<const Bytef*>(content.data()), content.size());
    }
    zip_discard(zip);
    return isSame;
}

}  // namespace

void writeArchive(const std::filesystem::path& archive, const std::map<std::string, std::string>& files) {
    if (holds(archive, files)) return;
    std::filesystem::create_directories(archive.parent_path());
    int error = 0;
    zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (!zip) throw Fault({archive.string()}, archive.filename(), "cannot be written");
    for (const auto& [name, content] : files) {
        zip_source_t* source = zip_source_buffer(zip, content.data(), content.size(), 0);
        const auto index =
            static_cast<zip_uint64_t>(zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8));
        const bool isPacked = name.ends_with(".png");
        zip_set_file_compression(zip, index, isPacked ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0);
        zip_file_set_dostime(zip, index, 0, 0x21, 0);
    }
    if (zip_close(zip) != 0) throw Fault({archive.string()}, archive.filename(), zip_strerror(zip));
}

}  // namespace assetc
