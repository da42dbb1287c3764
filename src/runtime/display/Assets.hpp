#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "runtime/display/Texture.hpp"
#include "runtime/file/Path.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/sound/Sound.hpp"
#include "runtime/value/Value.hpp"

namespace rt {

class Archive;
class Xml;

// A set of files, loaded beside the frames. What kind of asset a file becomes follows from its ending,
// or else from how it begins; its name is the file's without the ending. Atlases and bitmap fonts are made once all
// files are there, and a font is registered under its name as long as the set keeps it.
class Assets : public Object {
public:
    enum class Kind { texture, sound, xml, json, bytes };
    struct Wish {
        std::optional<PixelFormat> format;  // other than the set's
        bool comesWhenShown = false;        // and takes no memory before
    };
    using Wishes = std::map<std::string, Wish, std::less<>>;  // for pictures by name

    explicit Assets(const TextureOptions& options = {}) : _options(options) {}

    void enqueue(const Path& folder);
    // Such as a module hands out. Some of its pictures may be unlike the others of the set.
    void enqueue(const std::shared_ptr<const Archive>& archive, const Wishes& wishes = {});

    // Reports the loaded part from 0 on and exactly one 1, at once when nothing is queued. A file that cannot be used
    // is logged and skipped. Whoever asks while it loads joins in, with what is queued by then.
    template <class T, class F>
    void load(T* owner, F progress) {
        begin(Callback<double>(owner, std::move(progress)));
    }
    void purgeQueue();  // stops at once and reports nothing more
    void purge();       // releases everything; nodes that still show some of it draw nothing
    bool isWhole() const { return _isWhole; }  // nothing was skipped, and no folder was empty

    void add(std::string name, Texture texture);
    void remove(std::string_view name);  // releases the texture

    // By exact name; what is not there is none or empty.
    Texture texture(std::string_view name) const;
    Ref<Sound> sound(std::string_view name) const;
    Ref<Xml> xml(std::string_view name) const;
    Value json(std::string_view name) const;
    ByteView bytes(std::string_view name) const;

    // Those whose name begins so, sorted as texts without regard to case: ...10 comes before ...2.
    std::vector<std::string> names(Kind kind, std::string_view prefix = {}) const;
    std::vector<Texture> textures(std::string_view prefix) const;

protected:
    void onClose() override;

private:
    template <class T>
    using Table = std::map<std::string, T, std::less<>>;
    struct Document {
        std::string name;
        Ref<Xml> xml;
    };
    struct Source {
        std::string name;  // of the file
        std::function<Bytes()> read;
        PixelFormat format;  // of its picture
        bool comesWhenShown = false;
    };
    struct File : Source {
        Bytes content;
        Pixels pixels;    // of a picture
        Samples samples;  // of a sound
        std::exception_ptr fault;
    };
    struct Reader : Object {};  // owns what is under way

    void begin(Callback<double> progress);
    void readMore();
    static File read(const Source& source);  // on a worker
    void takeNext();
    Ref<TextureData> add(File& file);
    Ref<TextureData> addPicture(std::string name, const File& file);
    void upload(const Ref<TextureData>& texture, Pixels pixels, int row);
    void finishFile();
    void finish();
    void loadText(const std::string& name, std::string_view text);
    void makeAtlas(const Document& atlas);
    void makeFont(const Document& font);
    template <class F>
    void attempt(std::string_view name, F make);
    void skip(std::string_view name, const std::string& reason);

    const TextureOptions _options;
    bool _isWhole = true;

    Table<Texture> _textures;
    Table<Ref<Sound>> _sounds;
    Table<Ref<Xml>> _xmls;
    Table<Value> _jsons;
    Table<Bytes> _bytes;
    std::vector<Texture> _pages;  // of the atlases
    std::vector<std::string> _fonts;

    std::vector<Source> _queue;
    std::size_t _read = 0, _taken = 0;  // of the queue
    std::deque<File> _arrived;          // and not taken in yet
    std::vector<Document> _newAtlases, _newFonts;
    std::vector<Callback<double>> _listeners;
    Ref<Reader> _reader;  // while loading
};

}  // namespace rt
