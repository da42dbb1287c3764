/*
 * Turns queued files into named assets while the app goes on. Sources wait in _queue; begin() and
 * readMore() send them to a worker, which reads and decodes them, and the results gather in
 * _arrived. takeNext() adds the front file to the tables, upload() sends a picture's pixels over
 * several turns, and finishFile() goes on to the next file. finish() then builds atlases and
 * fonts, because these need textures from the other files. _read and _taken count along the same
 * queue, so pending work has to end before they are reset.
 */
#include "runtime/display/Assets.hpp"

#include "runtime/display/Atlas.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Ktx.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/Archive.hpp"
#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Xml.hpp"

namespace rt {

namespace {

constexpr int PIXELS_A_TURN = 1 << 20;  // uploaded in a few milliseconds

unsigned char lowerCase(unsigned char letter) {
    return letter >= 'A' && letter <= 'Z' ? letter + 'a' - 'A' : letter;
}

bool comesBefore(const std::string& one, const std::string& other) {  // without regard to case
    return std::lexicographical_compare(one.begin(), one.end(), other.begin(), other.end(),
                                        [](char a, char b) { return lowerCase(a) < lowerCase(b); });
}

// Cuts at the last dot: "hero.big.png" gives "hero.big". Without a dot, rfind() returns npos and
// the whole name stays, so endingOf() is then empty.
std::string_view withoutEnding(std::string_view file) {
    return file.substr(0, file.rfind('.'));
}

std::string endingOf(std::string_view file) {  // in lower case
    std::string ending(file.substr(withoutEnding(file).size()));
    std::transform(ending.begin(), ending.end(), ending.begin(), lowerCase);
    return ending;
}

bool isOneOf(std::string_view ending, std::initializer_list<std::string_view> endings) {
    return std::find(endings.begin(), endings.end(), ending) != endings.end();
}

bool isPicture(std::string_view ending) {
    return isOneOf(ending, {".png", ".jpg", ".jpeg", ".gif", ".ktx"});
}

bool isSound(std::string_view ending) {
    return isOneOf(ending, {".wav", ".mp3"});
}

std::string_view withoutPadding(std::string_view text) {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF", PADDING{"\0 \t\r\n", 5};
    for (;;) {
        if (text.starts_with(BYTE_ORDER_MARK))
            text.remove_prefix(BYTE_ORDER_MARK.size());
        else if (!text.empty() && PADDING.find(text.front()) != PADDING.npos)
            text.remove_prefix(1);
        else
            return text;
    }
}

template <class Table>
auto find(const Table& table, std::string_view name) {
    auto found = table.find(name);
    return found != table.end() ? found->second : typename Table::mapped_type();
}

template <class Table>
std::vector<std::string> namesIn(const Table& table, std::string_view prefix) {
    std::vector<std::string> names;
    // The table is sorted by bytes, so the names with this prefix stand together, and the first
    // one without it ends the search. Case matters here, unlike in the sorting below, which keeps
    // "Win" before "win".
    for (auto entry = table.lower_bound(prefix);
         entry != table.end() && std::string_view(entry->first).starts_with(prefix); ++entry)
        names.push_back(entry->first);
    std::stable_sort(names.begin(), names.end(), comesBefore);
    return names;
}

}  // namespace

// ---- Loading

void Assets::enqueue(const Path& folder) {
    std::vector<Path> files = file::list(folder);
    if (files.empty()) skip(folder.name(), "there are no files");
    for (const Path& path : files)
        _queue.push_back({std::string(path.name()), [path] { return *file::read(path); }, _options.format});
}

void Assets::enqueue(const std::shared_ptr<const Archive>& archive, const Wishes& wishes) {
    for (const Archive::Entry& entry : archive->entries()) {
        if (entry.isFolder) continue;
        std::string file = entry.name.substr(entry.name.rfind('/') + 1);
        const auto wish = wishes.find(withoutEnding(file));
        // The closure shares the archive, which therefore lives until the last copy of this
        // function is gone.
        Source& source = _queue.emplace_back(Source{
            std::move(file), [archive, name = entry.name] { return archive->read(name); }, _options.format});
        if (wish == wishes.end()) continue;
        source.format = wish->second.format.value_or(_options.format);
        source.comesWhenShown = wish->second.comesWhenShown;
    }
}

void Assets::begin(Callback<double> progress) {
    if (_queue.empty()) return progress(1);
    Texture::ofColour(0, 0, {1, 1});  // without a GPU context, this fails before any picture does
    // Also reached while files are loading: _read has passed those already requested, so
    // readMore() does not ask for a file twice.
    _listeners.push_back(std::move(progress));
    readMore();
}

void Assets::readMore() {
    constexpr std::size_t AT_ONCE = 4;  // those being decoded, and the one being taken in
    // With _taken at 0, files 0 to 3 are requested; each file taken in allows one more. The source
    // is copied, because _queue may grow or be cleared while the worker reads.
    for (; _read < std::min(_queue.size(), _taken + AT_ONCE); ++_read)
        loop().work(
            Worker::pictures, this, [source = _queue[_read]] { return read(source); },
            [this](File& file) {
                // The file being taken in stays at the front until finishFile(), so a size of 1
                // means that nothing is in progress and this file must start takeNext() itself.
                _arrived.push_back(std::move(file));
                if (_arrived.size() == 1) takeNext();
            });
}

Assets::File Assets::read(const Source& source) {
    File result{source};
    // The exception travels in the file until add() throws it again inside attempt(), which logs
    // it and lets the rest of the queue go on.
    try {
        result.content = source.read();
        const std::string ending = endingOf(source.name);
        if (isPicture(ending))
            result.pixels =
                (source.comesWhenShown ? measurePicture : decodePicture)(result.content, source.format);
        if (isSound(ending)) result.samples = std::move(*decodeSound(result.content));
    } catch (const std::exception&) { result.fault = std::current_exception(); }
    return result;
}

// Takes in one file each turn, because allocating memory for a large picture takes time.
void Assets::takeNext() {
    loop().after(this, 0_ms, [this] {
        // Iterates over a copy, because a listener may call load() or purge(), which change
        // _listeners. With 4 files the values are 0, 0.25, 0.5 and 0.75; the 1 comes from
        // finish(). Files queued meanwhile lower the value.
        for (const auto& listener : std::vector(_listeners)) listener(double(_taken) / double(_queue.size()));
        if (_arrived.empty()) return;  // a listener has called purge()
        File& file = _arrived.front();
        Ref<TextureData> empty;
        attempt(file.name, [&] { empty = add(file); });
        empty ? upload(empty, std::move(file.pixels), 0) : finishFile();
    });
}

// Uploads a picture in parts, one each turn, so that no frame has to wait for a large picture.
void Assets::upload(const Ref<TextureData>& texture, Pixels pixels, int row) {
    if (row == pixels.height) return finishFile();
    loop().after(this, 0_ms, [this, texture, pixels = std::move(pixels), row]() mutable {
        // A picture 2048 wide and 1500 high goes up in parts of 512, 512 and 476 rows. One wider
        // than PIXELS_A_TURN still gets one row a turn, without which `row` would never reach the
        // height.
        const int rows = std::min(std::max(PIXELS_A_TURN / pixels.width, 1), pixels.height - row);
        texture->uploadRows(pixels, row, rows);
        upload(texture, std::move(pixels), row + rows);
    });
}

void Assets::finishFile() {
    _arrived.pop_front();
    if (++_taken == _queue.size()) return finish();
    readMore();
    if (!_arrived.empty()) takeNext();
}

void Assets::finish() {
    // Atlases come first, because a font's picture may be a region that makeAtlas() has just
    // added.
    for (const Document& atlas : _newAtlases) attempt(atlas.name, [&] { makeAtlas(atlas); });
    for (const Document& font : _newFonts) attempt(font.name, [&] { makeFont(font); });
    // The listeners are taken out and the queue is cleared before the calls, so a listener can
    // enqueue and load again at once.
    const auto listeners = std::exchange(_listeners, {});
    clearQueue();
    for (const auto& listener : listeners) listener(1);
}

void Assets::purgeQueue() {
    // Has to precede the clearing: a waiting upload step would end in finishFile(), which pops
    // from _arrived.
    endAll();
    clearQueue();
}

void Assets::clearQueue() {
    _queue.clear();
    _read = _taken = 0;
    _newAtlases.clear();
    _newFonts.clear();
    _listeners.clear();
    _arrived.clear();
}

template <class F>
void Assets::attempt(std::string_view name, F make) {
    try {
        make();
    } catch (const std::exception& error) { skip(name, error.what()); }
}

void Assets::skip(std::string_view name, const std::string& reason) {
    _isWhole = false;
    log(Level::error, "Assets", "Skipped " + std::string(name) + ": " + reason);
}

// Adds the asset of a file. Returns its texture if the pixels must still be uploaded.
Ref<TextureData> Assets::add(File& file) {
    if (file.fault) std::rethrow_exception(file.fault);
    std::string name(withoutEnding(file.name));
    std::string ending = endingOf(file.name);
    if (isPicture(ending)) return addPicture(std::move(name), file);
    if (isSound(ending)) {
        _sounds[name] = make<Sound>(std::move(file.samples));
        return {};
    }
    // Decides by content, whatever the ending is. The view points into file.content, which is
    // therefore moved only when the text is not used; the stored bytes keep their padding.
    std::string_view text = withoutPadding(asText(file.content));
    if (!text.empty() && isOneOf(text.substr(0, 1), {"<", "{", "["}))
        loadText(name, text);
    else
        _bytes[name] = std::move(file.content);
    return {};
}

Ref<TextureData> Assets::addPicture(std::string name, const File& file) {
    const Pixels& pixels = file.pixels;
    TextureOptions options = _options;
    options.format = pixels.format;
    Texture texture = Texture::readWhenShown(file.read, pixels.width, pixels.height, options);
    add(std::move(name), texture);
    if (file.comesWhenShown || isKtx(file.content)) return {};  // ktx files are quick to read when needed
    // Sends the size without pixels. takeNext() moves those out of the file afterwards and hands
    // them to upload(), which fills the rows.
    texture.data()->upload({pixels.width, pixels.height, pixels.format, {}});
    return Ref(texture.data());
}

void Assets::loadText(const std::string& name, std::string_view text) {
    if (text.front() != '<') {
        _jsons[name] = json::parse(text);
        return;
    }
    auto xml = make<Xml>(text);
    std::string root = xml->root().name();
    if (root == "TextureAtlas") return _newAtlases.push_back({name, xml});
    if (root == "font") _newFonts.push_back({name, xml});
    // A font's description is kept, too: its letters may be in an atlas that only the owner of these files can read.
    _xmls[name] = xml;
}

void Assets::makeAtlas(const Document& atlas) {
    Xml::Node root = atlas.xml->root();
    std::string picture = root.attribute("imagePath");
    auto page = _textures.find(withoutEnding(picture));
    if (page == _textures.end()) fail(0, "there is no texture for " + picture);
    // Reads all regions before anything changes, so a damaged atlas leaves its page in place as a
    // normal texture.
    std::vector<AtlasRegion> regions = readAtlas(root, page->second);
    _pages.push_back(page->second);
    // Erased before the regions are added, since a region may have the page's name and would be
    // erased in its place. purge() releases the page through _pages.
    _textures.erase(page);
    for (AtlasRegion& region : regions) add(std::move(region.name), std::move(region.picture));
}

void Assets::makeFont(const Document& font) {
    // A missing picture gives an empty texture, which the font accepts: its letters then keep
    // their advance but show nothing. The name is noted for purge() only after success.
    fonts().add(font.name, Font::ofPictures(font.xml->root(), [this](const std::string& file) {
                    return texture(withoutEnding(file));
                }));
    _fonts.push_back(font.name);
}

// ---- What is there

void Assets::purge() {
    purgeQueue();
    for (auto& [name, texture] : _textures) texture.release();
    for (Texture& page : _pages) page.release();
    for (const std::string& font : _fonts) fonts().remove(font);
    _textures.clear();
    _pages.clear();
    _fonts.clear();
    _sounds.clear();
    _xmls.clear();
    _jsons.clear();
    _bytes.clear();
}

void Assets::onClose() {
    purge();
}

void Assets::add(std::string name, Texture texture) {
    _textures.insert_or_assign(std::move(name), std::move(texture));
}

void Assets::remove(std::string_view name) {
    auto found = _textures.find(name);
    if (found == _textures.end()) return;
    found->second.release();
    _textures.erase(found);
}

Texture Assets::texture(std::string_view name) const {
    return find(_textures, name);
}

Ref<Sound> Assets::sound(std::string_view name) const {
    return find(_sounds, name);
}

Ref<Xml> Assets::xml(std::string_view name) const {
    return find(_xmls, name);
}

Value Assets::json(std::string_view name) const {
    return find(_jsons, name);
}

ByteView Assets::bytes(std::string_view name) const {
    // Does not use find(), which returns a copy: the view would point into a temporary. The view
    // holds until purge() or until a file of the same name replaces the bytes.
    auto found = _bytes.find(name);
    return found != _bytes.end() ? ByteView(found->second) : ByteView();
}

std::vector<std::string> Assets::names(Kind kind, std::string_view prefix) const {
    switch (kind) {
        case Kind::texture: return namesIn(_textures, prefix);
        case Kind::sound: return namesIn(_sounds, prefix);
        case Kind::xml: return namesIn(_xmls, prefix);
        case Kind::json: return namesIn(_jsons, prefix);
        case Kind::bytes: return namesIn(_bytes, prefix);
    }
    return {};
}

std::vector<Texture> Assets::textures(std::string_view prefix) const {
    std::vector<Texture> textures;
    for (const std::string& name : names(Kind::texture, prefix)) textures.push_back(texture(name));
    return textures;
}

}  // namespace rt
