// assetc turns assets/ into the data package.
#include <cstdio>
#include <iostream>
#include <span>

#include "Check.hpp"
#include "Files.hpp"
#include "Fonts.hpp"
#include "Ids.hpp"
#include "Json.hpp"
#include "Package.hpp"
#include "Picture.hpp"
#include "Sheet.hpp"

namespace assetc {
namespace {

constexpr const char* usage =
    "assetc build ASSETS OUTPUT ENVIRONMENT\n"
    "assetc check ASSETS [--final | PROJECT]\n"
    "assetc ids ASSETS FOLDER\n"
    "assetc sheet ASSETS OUTPUT [START OF NAMES]\n"
    "assetc draw FILE.svg OUT.png [--size WIDTHxHEIGHT] [name=value ...]\n";

// Starts in the given folder and climbs one level at a time. The root is searched too, because the
// test for it comes only after the name was not found there.
std::filesystem::path findAbove(std::filesystem::path folder, const std::string& name) {
    for (; !std::filesystem::exists(folder / name); folder = folder.parent_path()) {
        if (folder == folder.root_path())
            throw Fault({name}, name, "is in none of the folders above the drawing");
    }
    return folder / name;
}

void draw(std::span<char*> words) {
    // The path is made absolute because a relative one would end the climb in findAbove() before
    // it reaches the folders above the current one.
    const std::filesystem::path file = std::filesystem::absolute(words[0]);
    Size size;
    Values arguments;
    // The first two words are the drawing and the output, so options start at 2.
    for (size_t i = 2; i < words.size(); ++i) {
        const std::string word = words[i];
        const size_t equals = word.find('=');
        if (word == "--size" && i + 1 < words.size()) {
            // A side that is not given stays 0, and readDrawing() then uses the drawing's own:
            // "--size 200" sets the width alone.
            std::sscanf(words[++i], "%dx%d", &size.width, &size.height);
        } else if (equals != std::string::npos) {
            // Only the first = separates, so "text=a=b" gives the parameter text the value "a=b".
            arguments[word.substr(0, equals)] = word.substr(equals + 1);
        } else {
            throw Fault({"command line"}, word, "is no argument");
        }
    }
    const auto palette = findAbove(file.parent_path(), "palette.json");
    // The font table is expected beside the palette, wherever that was found.
    const Fonts fonts = readFonts(palette.parent_path() / "fonts.json", ASSETC_FONTS);
    // useOnly() also switches Fontconfig for the whole process, so this line has to stay before
    // render().
    const Style style{readJson(palette).get<Values>(), useOnly(fonts)};
    const PlainDrawing drawing = readDrawing(file, size, arguments, style, {"command line"});
    try {
        writeFile(words[1], toPng(render(drawing)));
    } catch (const std::invalid_argument& error) {
        throw Fault({file.string(), 1}, file.filename(), error.what());
    }
}

int report(const std::vector<std::string>& findings) {
    std::string lines;
    for (const std::string& finding : findings) lines += (lines.empty() ? "" : "\n") + finding;
    // All findings travel in one exception, one per line, so main() prints them together and the
    // exit code is 1.
    if (!lines.empty()) throw std::runtime_error(lines);
    return 0;
}

// `words` starts with the command. A known command with too few or too many words can fall through
// to the usage text and the exit code 2; failures during the work are thrown and give 1.
int run(std::span<char*> words) {
    const std::string command = words.empty() ? "" : words[0];
    if (command == "draw" && words.size() >= 3) {
        draw(words.subspan(1));
        return 0;
    }
    if (command == "build" && words.size() == 4) {
        std::cout << buildPackage({words[1], words[2], words[3]}) << " placeholders\n";
        return 0;
    }
    if (command == "check" && words.size() >= 2) {
        // A third word other than "--final" is taken as the project's folder and selects the check
        // of names instead of the check of assets.
        const std::string extent = words.size() == 2 ? "" : words[2];
        const bool isFinal = extent == "--final";
        return report(extent.empty() || isFinal ? checkAssets(words[1], isFinal)
                                                : checkNames(words[1], extent));
    }
    if (command == "sheet" && words.size() >= 3) {
        makeSheets(words[1], words[2], words.size() == 3 ? "" : words[3]);
        return 0;
    }
    if (command == "ids" && words.size() == 3) {
        const auto catalogue = std::filesystem::path(words[1]) / "textures.tsv";
        const std::filesystem::path folder = words[2];
        // The constants come from the first layout alone, while listTextures() goes through the
        // layouts itself.
        writeFile(folder / "texture_ids.hpp", makeTextureIds(readCatalogue(catalogue, layouts[0]).constants));
        writeFile(folder / "textures.txt", listTextures(catalogue));
        return 0;
    }
    std::cerr << usage;
    return 2;
}

}  // namespace
}  // namespace assetc

int main(int count, char** words) {
    try {
        // The first word is the program's own name and is dropped.
        return assetc::run(std::span(words, static_cast<size_t>(count)).subspan(1));
    } catch (const std::exception& error) {
        // A build prints its long command above, so an empty line comes first.
        std::cerr << '\n' << error.what() << '\n';
        return 1;
    }
}
