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

// A set of assets, loaded from files while the app goes on. The ending of a file decides what kind of asset it
// becomes, or else its first character does. The name of an asset is the file name without the ending. Atlases and
// bitmap fonts are created when all files have been loaded. A bitmap font can be found in fonts() until purge().
class Assets : public Object {
public:
    enum class Kind { texture, sound, xml, json, bytes };
    struct Wish {
        std::optional<PixelFormat> format;  // instead of the set's
        bool comesWhenShown = false;        // is decoded only then, to save memory
    };
    using Wishes = std::map<std::string, Wish, std::less<>>;  // by the names of the pictures

    explicit Assets(const TextureOptions& options = {}) : _options(options) {}

    void enqueue(const Path& folder);
    // An archive, such as a module's assets. The wishes are for single pictures in it.
    void enqueue(const std::shared_ptr<const Archive>& archive, const Wishes& wishes = {});

    // Loads the queued files. `progress` gets the loaded part from 0 on, and exactly one 1 at the end; if the queue
    // is empty, it gets this 1 at once. Unusable files are logged and skipped. A second call while files are being
    // loaded joins the first: both get the same progress, which includes files that were queued since.
    template <class T, class F>
    void load(T* owner, F progress) {
        begin(Callback<double>(owner, std::move(progress)));
    }
    void purgeQueue();                         // stops loading, without any further progress
    void purge();                              // releases all assets; nodes that still show one draw nothing
    bool isWhole() const { return _isWhole; }  // no file was skipped, and no folder was empty

    void add(std::string name, Texture texture);
    void remove(std::string_view name);  // releases the texture

    // By exact name. A missing asset is none or empty.
    Texture texture(std::string_view name) const;
    Ref<Sound> sound(std::string_view name) const;
    Ref<Xml> xml(std::string_view name) const;
    Value json(std::string_view name) const;
    ByteView bytes(std::string_view name) const;

    // The assets whose names start with `prefix`, sorted as texts without regard to case: "win10" before "win2".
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
        std::string name;  // with its ending
        std::function<Bytes()> read;
        PixelFormat format;  // for a picture
        bool comesWhenShown = false;
    };
    struct File : Source {
        Bytes content;
        Pixels pixels;    // for a picture
        Samples samples;  // for a sound
        std::exception_ptr fault;
    };

    void begin(Callback<double> progress);
    void readMore();
    static File read(const Source& source);  // on a worker thread
    void takeNext();
    Ref<TextureData> add(File& file);
    Ref<TextureData> addPicture(std::string name, const File& file);
    void upload(const Ref<TextureData>& texture, Pixels pixels, int row);
    void finishFile();
    void finish();
    void clearQueue();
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
    std::size_t _read = 0, _taken = 0;  // how many files of the queue
    std::deque<File> _arrived;          // files that have been read but not taken in
    std::vector<Document> _newAtlases, _newFonts;
    std::vector<Callback<double>> _listeners;
};

}  // namespace rt
