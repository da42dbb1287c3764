// The pictures of both layouts are made first, then the small files, so that faults in drawings are reported first.
#include "Package.hpp"

#include <mutex>

#include "Archive.hpp"
#include "BitmapFont.hpp"
#include "Cache.hpp"
#include "Config.hpp"
#include "Files.hpp"
#include "Fonts.hpp"
#include "Packer.hpp"
#include "Painter.hpp"
#include "Parallel.hpp"
#include "Skin.hpp"
#include "Slot.hpp"
#include "Sound.hpp"
#include "Table.hpp"
#include "Texts.hpp"
#include "Wave.hpp"

namespace assetc {
namespace {

// Decides how buildPictures stores the pictures of a set: ATLAS packs them onto shared pages with
// a description, SINGLE_FILES writes one PNG for each picture.
enum class Holder { ATLAS, SINGLE_FILES };

struct TextureSet {
    std::string folder;  // below the layout's folder
    Holder holder;
};

// The keys are the set names that a row of textures.tsv may use. "static" is accepted too but has
// no entry here, because its pictures go to the hosted folder instead of the package.
const std::map<std::string, TextureSet> sets{
    {"embedded", {"embedded", Holder::SINGLE_FILES}},
    {"core", {"x1.0/core", Holder::ATLAS}},
    {"externalOverlays", {"x1.0/externalOverlays", Holder::ATLAS}},
    {"newUser", {"x1.0/newUser", Holder::ATLAS}},
    {"hlnlogin", {"x1.0/hlnlogin", Holder::ATLAS}},
    {"comps", {"x1.0/comps", Holder::ATLAS}},
    {"application", {"application", Holder::SINGLE_FILES}},
};

// The version of a slot's package: a hash of the content for both layouts.
std::string digestOf(const std::map<std::string, std::map<std::string, std::string>>& archives) {
    // Both maps are sorted by key, so the same files are hashed in the same order whatever order
    // they were added in. The multiplication by 31 makes the result depend on that order too.
    size_t digest = 0;
    for (const auto& [layout, files] : archives) {
        for (const auto& [name, content] : files)
            digest = digest * 31 +
                     std::hash<std::string>()(name + std::to_string(std::hash<std::string>()(content)));
    }
    // A 64-bit size_t has at most 16 hex digits, so 20 characters leave room for the terminating
    // zero.
    char text[20];
    std::snprintf(text, sizeof text, "%zx", digest);
    return text;
}

// Turns pack's silent mark for an unplaced picture, a region of width 0, into a Fault that names
// the texture. `textures` must be in the order in which the pictures were packed, since both lists
// are read by the same index.
Atlas allPlaced(Atlas atlas, const std::vector<Texture>& textures) {
    for (size_t i = 0; i < textures.size(); ++i) {
        const bool isPlaced = atlas.regions[i].area.size.width > 0;
        if (!isPlaced) throw Fault(textures[i].place, textures[i].name, "is too large for a page");
    }
    return atlas;
}

// Holds what one run shares: the folders, the fonts, the cache, the painter and the record of what
// was written. The build methods read the sources below `assets` and pass their results to
// `write`, which notes each path so that removeOthers can later tell new files from old ones.
// Slots are built in parallel, so whatever buildSlot reaches must lock before it changes a member.
class Builder {
public:
    explicit Builder(const Order& order)
        : environment(order.environment),
          assets(order.assets),
          package(order.output / "package"),
          hosted(order.output / "static"),
          packages(order.output / "slots"),
          stamp(order.output / "package.stamp"),
          fonts(readFonts(assets / "fonts.json", ASSETC_FONTS)),
          cache(order.output / "asset-cache"),
          painter(assets / "svg", {readJson(assets / "palette.json").get<Values>(), useOnly(fonts)}, cache) {}

    // The order matters at the end: the cache is swept after the last picture and sound have been
    // requested from it, and removeOthers runs after the last call of `write`, since it deletes
    // files that `written` doesn't contain. The result counts names in a set, so a placeholder
    // that has the same set and name in both layouts counts once.
    size_t build() {
        for (const std::string layout : layouts) {
            buildPictures(layout);
            buildSkin(layout);
        }
        buildFonts();
        buildTexts();
        buildSounds();
        const std::vector<Slot> slots = readSlots(assets);
        inParallel(slots.size(), [&](size_t i) { buildSlot(slots[i]); });
        cache.sweep();
        removeOthers(package);
        removeOthers(hosted);
        writeDependencies();
        return undrawn.size();
    }

private:
    void buildPictures(const std::string& layout) {
        std::map<std::string, std::vector<Texture>> textures;
        for (const Texture& texture : readCatalogue(assets / "textures.tsv", layout).textures) {
            if (texture.set != "static" && !sets.contains(texture.set))
                throw Fault(texture.place, texture.set, "is no set of textures");
            noteUndrawn(texture);
            textures[texture.set].push_back(texture);
        }
        // Each set is painted by a call of its own. A derived texture can therefore refer only to
        // a texture of the same set and layout, because the painter searches just the list it is
        // given.
        for (const auto& [name, members] : textures) {
            const auto set = sets.find(name);
            const auto pictures = painter.paint(members);
            // A name missing from `sets` can only be "static" here, as the loop above has thrown
            // for others.
            if (set == sets.end()) {
                writePictures(hosted, members, pictures);
            } else if (set->second.holder == Holder::SINGLE_FILES) {
                writePictures(package / "skin" / layout / set->second.folder, members, pictures);
            } else {
                writeAtlas(package / "skin" / layout / set->second.folder, name, members, pictures);
            }
        }
    }

    void writePictures(const std::filesystem::path& folder, const std::vector<Texture>& textures,
                       const std::vector<Picture>& pictures) {
        inParallel(textures.size(),
                   [&](size_t i) { writePicture(folder / (textures[i].name + ".png"), pictures[i]); });
    }

    void writeAtlas(const std::filesystem::path& folder, const std::string& name,
                    const std::vector<Texture>& textures, const std::vector<Picture>& pictures) {
        // The regions come back in the order of `pictures`, which is also that of `textures`;
        // allPlaced and describe depend on this.
        const Atlas atlas = allPlaced(pack(pictures), textures);
        inParallel(atlas.pages.size(), [&](size_t page) {
            // Pages are numbered from 0, so two pages of "core" become core-0 and core-1, each as
            // a PNG and an XML file that lists just the textures on that page.
            const std::string file = name + "-" + std::to_string(page);
            writePicture(folder / (file + ".png"), atlas.pages[page]);
            write(folder / (file + ".xml"), describe("TextureAtlas", file + ".png", page, atlas, textures));
        });
    }

    void writePicture(const std::filesystem::path& file, const Picture& picture) {
        write(file, encode(picture));
    }

    std::string encode(const Picture& picture) {
        // The width is part of the kind because the key holds nothing but pixels: a picture of 2
        // by 8 and one of 4 by 4 can have the same 16 pixels but need different PNG files.
        const std::string kind = "plain-png-" + std::to_string(picture.size.width);
        return cache.remember(kind, bytesOf(picture), [&] { return toPng(picture); });
    }

    void buildSkin(const std::string& layout) {
        const auto folder = package / "skin" / layout;
        for (const char* name : {"skin.json", "fonts.json", "components.json"}) {
            write(folder / name, forLayout(readJson(assets / "skin" / name), layout).dump(1));
        }
        // This file lies outside the layouts' folders, so the second layout writes the same
        // content to it again.
        write(package / "skin/buttons.json", readJson(assets / "skin/buttons.json").dump(1));

        const BitmapFont font = makeBitmapFont(fonts.files.at("Lato-Bold.ttf"), "hlnLoginFont", 48);
        writePicture(folder / "x1.0/hlnlogin/hlnLoginFont.png", font.page);
        write(folder / "x1.0/hlnlogin/hlnLoginFont.xml", font.description);
    }

    void buildFonts() {
        // A set, because several families may use one file and the fallback may be among them;
        // each file is then copied once. A name that is missing from `fonts.files` makes at()
        // throw.
        std::set<std::string> files{fonts.fallback};
        for (const auto& [family, file] : fonts.families) files.insert(file);
        for (const std::string& file : files) write(package / "fonts" / file, readFile(fonts.files.at(file)));
        write(package / "fonts/families.json",
              Json{{"families", fonts.families}, {"fallback", fonts.fallback}}.dump(1));
    }

    void buildTexts() {
        for (const auto& entry : std::filesystem::directory_iterator(assets / "texts")) {
            // Skips the folder "stream", which lies beside the texts. It holds a file of the same
            // name for each language, which is read below for viral/Stream.xml.
            if (entry.is_directory()) continue;
            const auto folder = package / "locale" / entry.path().stem();
            write(folder / "translations.xml", makeTranslations(entry.path()));
            write(folder / "viral/Stream.xml",
                  makeStreams(assets / "texts/stream" / entry.path().filename()));
        }
        write(package / "application.xml", readFile(assets / "application.xml"));
        write(package / "config", makeConfig(assets / "config.tsv", environment));
    }

    void buildSounds() {
        const SoundBook book = readSounds(assets / "sounds.tsv");
        writeSounds(package / "sound", book.sounds, book.instruments);
        // The music is played with the instruments of sounds.tsv; those of music.tsv, if there are
        // any, aren't used.
        writeSounds(hosted, readSounds(assets / "music.tsv").sounds, book.instruments);
    }

    void writeSounds(const std::filesystem::path& folder, const std::vector<Sound>& sounds,
                     const std::vector<Instrument>& instruments) {
        const auto waves = makeWaves(sounds, instruments);
        for (size_t i = 0; i < waves.size(); ++i)
            write(folder / sounds[i].folder / (sounds[i].id + ".wav"), waves[i]);
    }

    std::vector<std::string> makeWaves(const std::vector<Sound>& sounds,
                                       const std::vector<Instrument>& instruments) {
        // A sound is made again if its own score or an instrument has changed, but not for changes in other scores.
        std::string tuning;
        // Reads sounds.tsv for music and slots as well, because their instruments come from there
        // too. Cells 1 to 3 of the instrument rows become part of each key, so a changed
        // instrument renews the sounds of all callers.
        for (const Row& row : readTable(assets / "sounds.tsv", {2, 5})) {
            if (row.cells[0] == "instrument") tuning += row.cells[1] + row.cells[2] + row.cells[3];
        }
        std::vector<std::string> waves(sounds.size());
        inParallel(sounds.size(), [&](size_t i) {
            const Sound& sound = sounds[i];
            // A loop with the numbers 2, 0.5 and 1 gets the key "loop 2.000000 0.500000 1.000000
            // ", followed by its score and the tuning. The id and folder are left out, so renaming
            // a sound doesn't change its key. A new field of Sound that affects the samples must
            // be added here, or old waves would be used.
            std::string key = sound.isLoop ? "loop " : "once ";
            for (const double number : {sound.seconds, sound.level, sound.beat})
                key += std::to_string(number) + ' ';
            key += sound.score + tuning;
            waves[i] = cache.remember("sound", key, [&] { return toWave(makeSamples(sound, instruments)); });
        });
        return waves;
    }

    // Makes one archive for each layout from the files in `common` plus the layout's own atlases
    // and manifest. Other slots are built at the same time, so shared members are touched only
    // through methods that lock.
    void buildSlot(const Slot& slot) {
        std::map<std::string, std::string> common{{"translation.xml", makeSlotCopy(slot)}};
        const auto sounds = slot.sounds();
        const auto waves = makeWaves(sounds, readSounds(assets / "sounds.tsv").instruments);
        for (size_t i = 0; i < waves.size(); ++i) common["Sound_" + sounds[i].id + ".wav"] = waves[i];
        for (const Row& font : slot.fonts()) {
            const std::string& file = fonts.families.at(font.cells[2]);
            // The entry keeps the extension of the font file, so a font named "Big" from a .ttf
            // file is stored as Font_Big.ttf.
            common["Font_" + font.cells[1] + std::filesystem::path(file).extension().string()] =
                readFile(fonts.files.at(file));
        }
        std::map<std::string, std::map<std::string, std::string>> archives;
        for (const std::string layout : layouts) {
            archives[layout] = common;
            addAtlases(slot, layout, archives[layout]);
            archives[layout]["manifest.xml"] = makeManifest(slot, layout, "");
        }
        // The version can't be part of what it is computed from. The manifests are therefore
        // hashed with an empty version and then replaced by ones that contain the real version.
        // Both layouts get the same version, and a change in either of them changes it for both.
        const std::string version = digestOf(archives);
        for (auto& [layout, files] : archives) {
            files["manifest.xml"] = makeManifest(slot, layout, version);
            writeArchive(packages / slot.id / (layout + ".zip"), files);
        }
        // Comes after both archives: if writing one of them throws, the old version stays in
        // place.
        writeFile(packages / slot.id / "version", version);
        const auto pictures = slot.hosted();
        writePictures(hosted, pictures, painter.paint(pictures));
        // Leaves the method, so a step that slots without texts need as well must go above this
        // line.
        if (!std::filesystem::exists(slot.folder / "texts")) return;
        for (const auto& text : std::filesystem::directory_iterator(slot.folder / "texts"))
            write(hosted / "translations" / text.path().stem() / "slots" / (slot.id + ".txt"),
                  makeSlotTexts(text.path(), slot.words));
    }

    void addAtlases(const Slot& slot, const std::string& layout, std::map<std::string, std::string>& files) {
        const auto textures = slot.textures(layout);
        const auto pictures = painter.paint(textures);
        std::map<std::string, std::pair<std::vector<Texture>, std::vector<Picture>>> atlases;
        for (size_t i = 0; i < textures.size(); ++i) {
            noteUndrawn(textures[i]);
            // The first texture of an atlas creates its entry. The two lists grow together, so
            // index i means the same picture in both, and neither is ever empty below.
            auto& [members, drawn] = atlases[atlasOf(textures[i], layout)];
            members.push_back(textures[i]);
            drawn.push_back(pictures[i]);
        }
        for (const auto& [name, content] : atlases) {
            const auto& [members, drawn] = content;
            const Atlas atlas = allPlaced(packTrimmed(drawn), members);
            // The names of the image and its description have no page number, so a second page
            // would have no place in the archive.
            if (atlas.pages.size() != 1) throw Fault(members[0].place, name, "does not fit on one page");
            const std::string image = "AtlasTexture_" + name + ".png";
            files[image] = encode(atlas.pages[0]);
            files["AtlasXml_" + name + ".xml"] = describe("CompatibleTextureAtlas", image, 0, atlas, members);
        }
    }

    void noteUndrawn(const Texture& texture) {
        // An empty source is also what makes the painter draw a placeholder.
        if (!texture.source.empty()) return;
        const std::lock_guard lock(mutex);
        undrawn.insert(texture.set + texture.name);
    }

    void write(const std::filesystem::path& file, const std::string& content) {
        writeFile(file, content);
        // Locks after the file has been written, so threads wait for each other just while the
        // path is noted.
        const std::lock_guard lock(mutex);
        written.insert(file);
    }

    // The app loads whole folders, so files that an earlier build has left there are removed. Folders in which this
    // build has written nothing belong to others and stay as they are.
    void removeOthers(const std::filesystem::path& folder) {
        for (const auto& part : std::filesystem::directory_iterator(folder)) {
            // Paths are ordered element by element, so what was written below a folder follows
            // directly after the folder's own path, and one lookup is enough. The slash in `start`
            // keeps "skin" from matching a neighbour such as "skin2". Paths must be built from the
            // same root as here, or they wouldn't be recognised as written.
            const auto first = written.lower_bound(part.path());
            const std::string start = part.path().string() + "/";
            if (!part.is_directory() || first == written.end() || !first->string().starts_with(start))
                continue;
            // Collects the files first, because removing them during the iteration could disturb
            // the iterator.
            std::vector<std::filesystem::path> others;
            for (const auto& entry : std::filesystem::recursive_directory_iterator(part)) {
                if (entry.is_regular_file() && !written.contains(entry.path()))
                    others.push_back(entry.path());
            }
            for (const auto& file : others) std::filesystem::remove(file);
        }
    }

    // Lists everything below the sources, including folders, because a new file changes its folder.
    void writeDependencies() {
        // The list is a rule in the syntax of Make: the stamp, a colon, then one prerequisite on
        // each continued line.
        std::string list = (stamp.string() + ":");
        for (const auto& entry : std::filesystem::recursive_directory_iterator(assets))
            list += " \\\n  " + entry.path().string();
        for (const auto& [name, file] : fonts.files) list += " \\\n  " + file.string();
        writeFile(stamp.parent_path() / "package.d", list + '\n');
    }

    std::string environment;
    std::filesystem::path assets, package, hosted, packages, stamp;
    // Members are initialised in the order of their declaration. The painter's initialiser uses
    // `assets`, `fonts` and `cache`, so it must stay below them.
    Fonts fonts;
    Cache cache;
    Painter painter;
    std::set<std::string> undrawn;
    // Guards `undrawn` and `written`, which several threads add to.
    std::mutex mutex;
    std::set<std::filesystem::path> written;
};

}  // namespace

size_t buildPackage(const Order& order) {
    return Builder(order).build();
}

}  // namespace assetc
