#pragma once
#include <variant>

#include "runtime/core/Core.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/file/Path.hpp"

// Pictures that are loaded while the app runs, from a server or from the device's files. Loading and decoding don't
// hold up the frames. Pictures come in the order of the requests, and requests for the same one share it.
//
//     auto portrait = add(make<LatePicture>(Size{46, 46}, silhouette));
//     portrait->show(friend.picSquare);  // and again when the list gives this cell to another friend
//
// Closing the node, or showing something else, ends a load that nobody else waits for. Code that needs the texture
// itself keeps a Picture for as long as it uses the texture:
//
//     _icon = Pictures::get(file);
//     if (_icon->isHere()) return draw(_icon->texture());
//     _icon->sigHere.once(this, [this] { draw(_icon->texture()); });

namespace kelo {

// An address (http or https only), a file on the device, or a texture that is loaded already.
using PictureSource = std::variant<std::string, rt::Path, rt::Texture>;

enum class PictureUse { plain, tiled };  // tiled: it repeats past its edges

// A picture that is loaded or still loading. One that has failed stays so; Pictures::get() then gives a new one.
class Picture : public rt::Object {
public:
    bool isHere() const { return bool(_texture); }
    const rt::Texture& texture() const { return _texture; }  // draws nothing until it is here

    // A picture that isn't here yet dispatches one of these later, never inside Pictures::get().
    rt::Signal<> sigHere;
    rt::Signal<> sigFailed;  // the log tells the reason

protected:
    rt::Texture _texture;
};

// The app has one of these. It is also a cache: pictures that nobody holds any more are kept while there is room, and
// those that were used last are kept longest. While the app is away or has no network, pictures wait instead of failing.
class Pictures final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "Pictures";
    static constexpr std::size_t ROOM = 64 << 20;  // bytes, including the pictures that are still held

    explicit Pictures(std::size_t room = ROOM);
    static rt::Ref<Picture> get(const PictureSource& source, PictureUse use = PictureUse::plain);
    void onRegister() override;

protected:
    void onClose() override;

private:
    const rt::Ref<class PictureQueue> _queue;
};

// Shows a placeholder until its picture is loaded, then fades the picture in. Its size is fixed from the start.
class LatePicture final : public rt::Container {
public:
    explicit LatePicture(rt::Size size, rt::Ref<rt::Node> placeholder = {});

    void show(const PictureSource& source);  // an empty address shows the placeholder alone
    rt::Rect localBounds() const override { return {0, 0, _size.width, _size.height}; }

    rt::Signal<> sigShown;   // the picture is visible; dispatched inside show() if it was loaded already
    rt::Signal<> sigFailed;  // the picture couldn't be loaded or is damaged

protected:
    void onClose() override;

private:
    void clear();
    void fadeIn();
    void failed();
    void addImage();
    void hidePlaceholder();

    const rt::Size _size;
    const rt::Ref<rt::Node> _placeholder;
    PictureSource _source;
    rt::Ref<Picture> _picture;
    rt::Ref<rt::Image> _image;
};

}  // namespace kelo
