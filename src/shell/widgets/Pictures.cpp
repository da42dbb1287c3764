/*
 * Supplies pictures that may arrive late, and shows them. Pictures::get() wraps a ready texture at
 * once and hands other sources to a queue, which loads, decodes and uploads them step by step,
 * then signals the holders. Holders of the same key share one picture; when the last one lets go,
 * its texture moves to a cache limited in bytes. LatePicture shows a placeholder until its picture
 * is here. The queue must exist before a path or an address is asked for.
 */
#include "shell/widgets/Pictures.hpp"

#include <deque>
#include <map>
#include <set>

#include "common/logger/Log.hpp"
#include "model/machines/LoadManager.hpp"
#include "runtime/display/Ktx.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/display/Tween.hpp"
#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"
#include "services/network/FileLoaders.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr std::size_t MOST_LOADS = 6;    // further requests would queue in the network and time out there
constexpr std::size_t MOST_DECODED = 4;  // waiting for their upload; they take much more memory than files
// For a picture 1024 wide, this is 256 rows.
constexpr int PIXELS_A_FRAME = 1 << 18;  // uploaded in about a millisecond

using Key = std::pair<std::variant<std::string, Path>, PictureUse>;

struct ReadyPicture final : Picture {
    explicit ReadyPicture(const Texture& texture) { _texture = texture; }
};

// A request moves through the stages in order, except that a path starts at loaded and a load that
// fails during a pause goes back to waiting. The queue knows pictures by bare pointers, so a
// closing picture must report to letGo().
struct SharedPicture final : Picture {
    enum class Stage { waiting, loading, loaded, decoding, decoded, over };

    explicit SharedPicture(Key key) : key(std::move(key)) {}
    void onClose() override;
    void arrive(Texture texture) {
        _texture = std::move(texture);
        stage = Stage::over;
    }

    const Key key;
    Stage stage = Stage::waiting;
    Ref<ModuleLoader> loader;
    std::function<Bytes()> file;  // reads the file; worker threads call it, too
    Pixels pixels;                // decoded, until all of them are uploaded
    Texture upcoming;             // the texture that the pixels are uploaded to
    int row = 0;                  // the next row to upload
};
using Stage = SharedPicture::Stage;

struct Decoded {
    Pixels pixels;
    std::string fault;
};

// Runs on a worker thread. Exceptions become a fault in the result; an empty fault means success.
Decoded decodeFile(const std::function<Bytes()>& file) {
    try {
        Bytes bytes = file();
        if (isKtx(bytes)) return {.fault = "ktx is no format for pictures that come late"};
        return {.pixels = decodePicture(bytes)};
    } catch (const std::exception& error) { return {.fault = error.what()}; }
}

std::size_t bytesOf(const Texture& texture) {
    // Four bytes a pixel: a picture of 1024 by 1024 counts as 4 MB.
    return std::size_t(texture.data()->width()) * std::size_t(texture.data()->height()) * 4;
}

}  // namespace

// ---- The queue: each picture is loaded, decoded on a worker, and uploaded bit by bit

class PictureQueue final : public Object {
public:
    explicit PictureQueue(std::size_t room) : _room(room) { s_current = this; }

    static inline PictureQueue* s_current = nullptr;

    Ref<Picture> get(const Key& key);
    void letGo(SharedPicture& picture);
    void setPaused(bool paused);

protected:
    void onClose() override { s_current = nullptr; }  // when the app ends, views may still hold pictures

private:
    struct Kept {
        Key key;
        Texture texture;
    };

    void wake();
    void advance();
    void load(SharedPicture& picture);
    void decode(SharedPicture& picture);
    void decoded(Decoded& result);
    void upload();
    void arrived(SharedPicture& picture);
    void failed(SharedPicture& picture, const std::string& reason);
    void makeRoom();

    SharedPicture* first(Stage stage) const;
    std::size_t count(Stage stage) const;

    const std::size_t _room;
    // Counts the textures in use as well as those in the cache.
    std::size_t _used = 0;                // bytes
    std::map<Key, SharedPicture*> _held;  // in use by somebody, loaded or loading, but not failed
    std::vector<SharedPicture*> _coming;  // not loaded yet, in the order of the requests
    std::deque<Kept> _kept;               // the cache of unused pictures; the last used is at the end
    SharedPicture* _decoding = nullptr;  // null while the worker decodes a picture that nobody wants any more
    std::set<std::variant<std::string, Path>> _damaged;  // those that the log has complained about
    bool _isWorking = false, _isPaused = false;
    Id _turn = 0, _frame = 0;
};

Ref<Picture> PictureQueue::get(const Key& key) {
    // The caller joins a picture that may still be loading, or be here already, so it has to check
    // isHere() before it waits for a signal.
    if (auto held = _held.find(key); held != _held.end()) return Ref<Picture>(held->second);
    auto picture = make<SharedPicture>(key);
    _held[key] = picture.get();
    auto kept = std::find_if(_kept.begin(), _kept.end(), [&](const Kept& each) { return each.key == key; });
    if (kept != _kept.end()) {
        // The texture goes from the cache back into use. _used stays the same, since it counts
        // both.
        picture->arrive(kept->texture);
        _kept.erase(kept);
        return picture;
    }
    if (auto* path = std::get_if<Path>(&key.first)) {
        // The file is read only when a worker calls this. It takes none of the network's places
        // and isn't held up by a pause.
        picture->file = [path = *path] { return *file::read(path); };
        picture->stage = Stage::loaded;
    }
    _coming.push_back(picture.get());
    wake();
    return picture;
}

// Called when nobody holds the picture any more.
void PictureQueue::letGo(SharedPicture& picture) {
    std::erase(_coming, &picture);
    // The worker can't be called back. With this pointer cleared, decoded() drops the result.
    if (_decoding == &picture) _decoding = nullptr;
    // After a failure, a newer picture may have taken the same key. Its entry must stay.
    if (auto held = _held.find(picture.key); held != _held.end() && held->second == &picture)
        _held.erase(held);
    // Only a finished picture is worth keeping; one that was given up halfway leaves nothing
    // behind.
    if (picture.isHere()) {
        _kept.push_back({picture.key, picture.texture()});
        makeRoom();
    }
    wake();
}

void SharedPicture::onClose() {
    // The callbacks of the loader refer to this picture by a bare reference, so the loader is
    // closed along with it.
    if (loader) loader->close();
    if (PictureQueue::s_current) PictureQueue::s_current->letGo(*this);
}

void PictureQueue::setPaused(bool paused) {
    _isPaused = paused;
    wake();
}

// Drops the pictures that have been unused for longest. Those in use count but can't be dropped:
// with room for 10 MB, 8 in use and 2 and 3 in the cache, both cached ones go. If those in use
// alone exceed the room, the cache ends up empty.
void PictureQueue::makeRoom() {
    while (_used > _room && !_kept.empty()) {
        _used -= bytesOf(_kept.front().texture);
        _kept.pop_front();
    }
}

SharedPicture* PictureQueue::first(Stage stage) const {
    auto found = std::find_if(_coming.begin(), _coming.end(),
                              [&](const SharedPicture* picture) { return picture->stage == stage; });
    return found != _coming.end() ? *found : nullptr;
}

std::size_t PictureQueue::count(Stage stage) const {
    return std::size_t(std::count_if(_coming.begin(), _coming.end(),
                                     [&](const SharedPicture* picture) { return picture->stage == stage; }));
}

// The queue advances only in the next turn of the loop. A list that closes or scrolls on gives up many pictures one
// after the other, and none of these must start to load in between.
void PictureQueue::wake() {
    // Many calls in one turn lead to a single advance().
    if (!_turn) _turn = loop().after(this, 0_ms, &PictureQueue::advance);
}

// Starts whatever has a free place: loads up to their limit, one decoding at a time, and an upload
// in the next frame. A pause holds back new loads only; files that are here are still decoded and
// uploaded.
void PictureQueue::advance() {
    _turn = 0;
    while (!_isPaused && count(Stage::loading) < MOST_LOADS) {
        SharedPicture* next = first(Stage::waiting);
        if (!next) break;
        load(*next);
    }
    if (SharedPicture* next = first(Stage::loaded);
        next && !_isWorking && count(Stage::decoded) < MOST_DECODED)
        decode(*next);
    if (!_frame && first(Stage::decoded)) _frame = loop().nextFrame(this, &PictureQueue::upload);
}

void PictureQueue::load(SharedPicture& picture) {
    picture.stage = Stage::loading;
    picture.loader = make<ModuleLoader>();
    picture.loader->sigComplete.once(this, [this, &picture](Bytes& file) {
        // Copies of this function share one buffer, while each call returns its own copy of the
        // bytes.
        picture.file = [file = std::make_shared<const Bytes>(std::move(file))] { return *file; };
        picture.stage = Stage::loaded;
        wake();
    });
    picture.loader->sigFailed.once(this, [this, &picture](const LoadError& error) {
        // A failure during a pause isn't final. The picture waits, and setPaused() wakes the queue
        // when the pause ends.
        if (!_isPaused) return failed(picture, error.text);
        picture.stage = Stage::waiting;  // for the network, or for the player's return
    });
    picture.loader->load(std::get<std::string>(picture.key.first));
}

void PictureQueue::decode(SharedPicture& picture) {
    picture.stage = Stage::decoding;
    _decoding = &picture;
    _isWorking = true;
    loop().work(
        Worker::pictures, this, [file = picture.file] { return decodeFile(file); }, &PictureQueue::decoded);
}

void PictureQueue::decoded(Decoded& result) {
    _isWorking = false;
    // Comes before the early returns, so that the next picture gets its turn even if this one
    // failed or was given up. advance() runs later and sees the stage that is set below.
    wake();
    SharedPicture* picture = std::exchange(_decoding, nullptr);
    if (!picture) return;
    if (!result.fault.empty()) return failed(*picture, result.fault);
    // Only tiled pictures get mipmaps and repeat.
    const bool isTiled = picture->key.second == PictureUse::tiled;
    Pixels& pixels = result.pixels;
    try {
        picture->upcoming = Texture::readWhenShown(picture->file, pixels.width, pixels.height,
                                                   {.mipmaps = isTiled, .repeats = isTiled});
    } catch (const Error& error) { return failed(*picture, error.what()); }
    // Passes the size and format without any pixels; upload() sends the rows.
    picture->upcoming.data()->upload({pixels.width, pixels.height, pixels.format, {}});
    picture->pixels = std::move(pixels);
    picture->stage = Stage::decoded;
}

void PictureQueue::upload() {
    _frame = 0;
    // A picture 2048 wide and 600 high takes 128 rows a frame: four frames of these and a fifth
    // for the last 88. What is left of that frame's room goes to the next picture.
    for (int room = PIXELS_A_FRAME; room > 0;) {
        SharedPicture* picture = first(Stage::decoded);
        if (!picture) break;
        const Pixels& pixels = picture->pixels;
        // At least one row goes up each time, so a picture wider than the remaining room still
        // gets on. The room may then fall below zero, which ends the loop.
        const int rows = std::min(std::max(room / pixels.width, 1), pixels.height - picture->row);
        picture->upcoming.data()->uploadRows(pixels, picture->row, rows);
        picture->row += rows;
        room -= rows * pixels.width;
        if (picture->row == pixels.height) arrived(*picture);
    }
    // A finished upload frees a place for the next decoding. If rows are left, this also asks for
    // another frame.
    advance();
}

void PictureQueue::arrived(SharedPicture& picture) {
    std::erase(_coming, &picture);
    // Frees the decoded pixels, which the texture has replaced.
    picture.pixels = {};
    picture.arrive(std::exchange(picture.upcoming, {}));
    // Added once for each upload; only makeRoom() takes it off again.
    _used += bytesOf(picture.texture());
    makeRoom();
    // Listeners run after the upload loop, as they may ask for or let go of pictures. The Ref
    // keeps this one alive until then.
    loop().post([picture = Ref(&picture)] { picture->sigHere.dispatch(); });
}

void PictureQueue::failed(SharedPicture& picture, const std::string& reason) {
    std::erase(_coming, &picture);
    // The next request for this key starts afresh instead of joining the failed picture.
    _held.erase(picture.key);
    picture.stage = Stage::over;
    wake();
    const auto& source = picture.key.first;
    if (_damaged.insert(source).second) {  // a list may show it again and again
        const auto* path = std::get_if<Path>(&source);
        logger<Pictures>().error(
            "Load failed [Url: " + quoted(path ? path->text() : std::get<std::string>(source)) +
            ", Error: " + quoted(reason) + "]");
    }
    loop().post([picture = Ref(&picture)] { picture->sigFailed.dispatch(); });
}

// ---- What other code uses

Pictures::Pictures(std::size_t room) : _queue(make<PictureQueue>(room)) {}

void Pictures::onRegister() {
    core().proxy<CacheableLoadManagerProxy>().sigPaused.add(_queue.get(), &PictureQueue::setPaused);
}

void Pictures::onClose() {
    _queue->close();
}

// A ready texture needs no queue and isn't shared or cached.
Ref<Picture> Pictures::get(const PictureSource& source, PictureUse use) {
    if (auto* texture = std::get_if<Texture>(&source)) return make<ReadyPicture>(*texture);
    if (auto* path = std::get_if<Path>(&source)) return PictureQueue::s_current->get({*path, use});
    return PictureQueue::s_current->get({std::get<std::string>(source), use});
}

LatePicture::LatePicture(Size size, Ref<Node> placeholder)
    : _size(size), _placeholder(std::move(placeholder)) {
    // Puts the placeholder in place.
    clear();
}

void LatePicture::show(const PictureSource& source) {
    // The same source is left alone while it is loading or shown. After a failure _picture is
    // null, so the source is tried again.
    if (_picture && source == _source) return;
    clear();
    _source = source;
    // An empty source just leaves the placeholder.
    if (source == PictureSource()) return;
    _picture = Pictures::get(source);
    if (!_picture->isHere()) {
        _picture->sigHere.once(this, &LatePicture::fadeIn);
        _picture->sigFailed.once(this, &LatePicture::failed);
        return;
    }
    // A picture that is here already appears without fading, and sigShown is dispatched before
    // show() returns.
    addImage();
    hidePlaceholder();
    sigShown.dispatch();
}

void LatePicture::clear() {
    if (_picture) {
        // Others may share the picture, so it can live on and signal later. Its arrival must not
        // bring an old source into view.
        _picture->sigHere.remove(this, &LatePicture::fadeIn);
        _picture->sigFailed.remove(this, &LatePicture::failed);
        _picture = nullptr;
    }
    if (_image) std::exchange(_image, nullptr)->close();
    // At the bottom, so that an image added later covers it.
    if (_placeholder) addAt(*_placeholder, 0);
}

void LatePicture::failed() {
    _picture = nullptr;  // so that show() tries again with the same source
    sigFailed.dispatch();
}

void LatePicture::addImage() {
    _image = add(make<Image>(_picture->texture()));
    // The image is stretched to the given size, whatever its own proportions.
    _image->setWidth(_size.width);
    _image->setHeight(_size.height);
}

void LatePicture::fadeIn() {
    constexpr Ms FADE = 250_ms;
    addImage();
    _image->setAlpha(0);
    // The placeholder stays beneath until the image is opaque, or the background would show
    // through. sigShown doesn't wait for that.
    fade(*_image, 1, FADE).sigDone.add(this, &LatePicture::hidePlaceholder);
    sigShown.dispatch();
}

void LatePicture::hidePlaceholder() {
    // It is taken off but kept, since clear() puts it back for the next source.
    if (_placeholder) _placeholder->leave();
}

void LatePicture::onClose() {
    // Comes first, so that the shared picture is given up and the placeholder is a child again
    // when the container closes.
    clear();
    Container::onClose();
}

}  // namespace kelo
