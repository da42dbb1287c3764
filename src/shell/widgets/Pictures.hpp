#pragma once
#include <variant>

#include "runtime/core/Core.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/file/Path.hpp"

// Pictures that come late, from a server or from the device's files. They are loaded and decoded beside the frames, in
// the order in which they were asked for, and all who want the same one share it.
//
//     auto portrait = add(make<LatePicture>(Size{46, 46}, silhouette));
//     portrait->show(friend.picSquare);  // and again when the list gives this cell to another friend
//
// Closing the node, or showing something else, ends a load that nobody else waits for. Who needs the texture itself
// holds a Picture for as long as it is wanted:
//
//     _icon = Pictures::get(file);
//     if (_icon->isHere()) return draw(_icon->texture());
//     _icon->sigHere.once(this, [this] { draw(_icon->texture()); });

namespace kelo {

// An address, by http or https only, a file of the device, or a picture that is there already.
using PictureSource = std::variant<std::string, rt::Path, rt::Texture>;

enum class PictureUse { plain, tiled };  // tiled: it repeats past its edges

// On its way, or there. One that has failed stays so: who asks again gets a new one.
class Picture : public rt::Object {
public:
    bool isHere() const { return bool(_texture); }
    const rt::Texture& texture() const { return _texture; }  // draws nothing until it is here

    rt::Signal<> sigHere;               // on a later turn, either this
    rt::Signal<std::string> sigFailed;  // or this, with the reason

protected:
    rt::Texture _texture;
};

// The app has one. It keeps pictures that nobody holds any more while there is room, the last used the longest.
class Pictures final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "Pictures";
    static constexpr std::size_t ROOM = 64 << 20;  // bytes, with the pictures that are held

    explicit Pictures(std::size_t room = ROOM);
    static rt::Ref<Picture> get(const PictureSource& source, PictureUse use = PictureUse::plain);

protected:
    void onClose() override;

private:
    const rt::Ref<class PictureQueue> _queue;
};

// Has its size from the start. Shows the placeholder until its picture is there, then fades that in.
class LatePicture final : public rt::Container {
public:
    explicit LatePicture(rt::Size size, rt::Ref<rt::Node> placeholder = {});

    void show(const PictureSource& source);  // an empty address: the placeholder alone
    rt::Rect localBounds() const override { return {0, 0, _size.width, _size.height}; }

    rt::Signal<> sigShown;   // its picture is there; of one that others have shown before, inside show()
    rt::Signal<> sigFailed;  // there is none, or it is damaged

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
