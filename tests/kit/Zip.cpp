#include "kit/Zip.hpp"

#include <string_view>

namespace kit {

namespace {

struct Number {
    std::uint64_t value;
    int size;
};

void put(std::string& text, std::initializer_list<Number> numbers) {
    for (Number number : numbers)
        for (int i = 0; i < number.size; ++i) text += char(number.value >> 8 * i);
}

std::uint32_t checkSum(std::string_view bytes) {
    std::uint32_t sum = ~0u;
    for (unsigned char byte : bytes) {
        sum ^= byte;
        for (int bit = 0; bit < 8; ++bit) sum = sum >> 1 ^ (sum & 1 ? 0xEDB88320 : 0);
    }
    return ~sum;
}

void putCommon(std::string& text, const ZipFile& file) {
    std::uint64_t size = file.content.size(), said = file.liedSize < 0 ? size : std::uint64_t(file.liedSize);
    put(text, {{20, 2}, {file.flags, 2}, {file.packing, 2}, {0, 4}, {checkSum(file.content), 4}});
    put(text, {{size, 4}, {said, 4}, {file.name.size(), 2}, {0, 2}});
}

}  // namespace

std::string zipped(const std::vector<ZipFile>& files) {
    std::string text, directory;
    for (const ZipFile& file : files) {
        put(directory, {{0x02014b50, 4}, {3 << 8 | 20, 2}});
        putCommon(directory, file);
        put(directory, {{0, 6}, {file.mode << 16, 4}, {text.size(), 4}});
        directory += file.name;
        put(text, {{0x04034b50, 4}});
        putCommon(text, file);
        text += file.name + file.content;
    }
    std::size_t at = text.size(), count = files.size();
    text += directory;
    put(text, {{0x06054b50, 4}, {0, 4}, {count, 2}, {count, 2}, {directory.size(), 4}, {at, 4}, {0, 2}});
    return text;
}

}  // namespace kit
