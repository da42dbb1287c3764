#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/display/Geometry.hpp"
#include "runtime/signal/Signal.hpp"

// The scene is a tree of nodes in containers. The last child is on top. Sizes are in points, angles in radians
// clockwise, and y points down.

namespace rt {

enum class Blend : std::uint8_t;
class Container;
class Effect;
class Mask;
class Renderer;
class TouchEvent;

enum class Prop { x, y, pivotX, pivotY, scaleX, scaleY, scale, rotation, alpha, width, height };

class Node : public Object {
public:
    Node();
    ~Node() override;

    double x() const { return _x; }
    double y() const { return _y; }
    Point position() const { return {_x, _y}; }
    double pivotX() const { return _pivotX; }
    double pivotY() const { return _pivotY; }
    double scaleX() const { return _scaleX; }
    double scaleY() const { return _scaleY; }
    double rotation() const { return _rotation; }
    double alpha() const { return _alpha; }
    double width() const { return bounds().width; }  // in the parent's space, with the scale
    double height() const { return bounds().height; }
    bool visible() const { return _visible; }
    bool touchable() const { return _touchable; }
    double get(Prop prop) const;

    void setX(double x) { change(_x, x); }
    void setY(double y) { change(_y, y); }
    void setPosition(Point p) { setX(p.x), setY(p.y); }
    void setPivot(Point p) { change(_pivotX, p.x), change(_pivotY, p.y); }
    void setScaleX(double scale) { change(_scaleX, scale); }
    void setScaleY(double scale) { change(_scaleY, scale); }
    void setScale(double scale) { setScaleX(scale), setScaleY(scale); }
    void setRotation(double radians);
    void setAlpha(double alpha) { change(_alpha, std::clamp(alpha, 0., 1.)); }
    virtual void setWidth(double width);  // changes the scale
    virtual void setHeight(double height);
    void setVisible(bool visible) { change(_visible, visible); }
    void setTouchable(bool touchable) { _touchable = touchable; }  // false: touches reach what lies below
    void takeEachTap() { _takesEachTap = true; }  // a double tap counts as two, for example on a stepper
    // Also those that come too early to be taps: for lists, since nobody swipes by mistake.
    void takeEarlyTouches() { _takesEarlyTouches = true; }
    void set(Prop prop, double value);
    void setEffect(Ref<Effect> effect);
    const Ref<Effect>& effect() const { return _effect; }
    void setBlend(Blend blend) { change(_blend, blend); }  // nothing in the app or its games calls it yet
    Blend blend() const { return _blend; }

    virtual Rect localBounds() const { return {}; }  // in its own space
    Rect bounds() const { return matrix().boundsOf(localBounds()); }
    Rect boundsIn(const Node& space) const { return matrixTo(space).boundsOf(localBounds()); }
    Matrix matrix() const;                     // from the node's space to its parent's
    Matrix matrixTo(const Node& space) const;  // throws when they are not in the same tree
    Matrix matrixToStage() const;              // throws when off the stage, like the next two
    Point toStage(Point local) const { return matrixToStage() * local; }
    Point fromStage(Point stage) const { return matrixToStage().inverted() * stage; }
    virtual Node* hit(Point local);  // the topmost node at this point, or null

    // The smallest area in which the node can be touched. A smaller node can also be touched around its edges, except
    // where there is a neighbour with a touch size.
    void setTouchSize(Size least) { _touchSize = least; }
    Rect touchBounds() const;  // where a release counts as a tap

    Container* parent() const { return _parent; }
    void leave();  // leaves its parent
    bool onStage() const { return _onStage; }
    bool isWithin(const Node& ancestor) const;  // also true if the node is `ancestor` itself

    template <class T, class F>
    Id onFrame(T* owner, F function) {  // called each frame while on the stage, with the elapsed time
        return listenToFrames(Callback<Ms>(owner, std::move(function)));
    }

    Signal<TouchEvent&> sigTouch;   // a touch on the node or on its children
    Signal<> sigAdded, sigRemoved;  // the node has joined or left the stage
    std::string name;

    // Draws the node. `matrix` maps its parent's space to the pixels of the target.
    void render(Renderer& renderer, const Matrix& matrix, double alpha);

protected:
    // The screen is only drawn again when something has changed. So each function that changes the look of a node
    // must call one of these.
    static void changed();
    template <class T>
    static void change(T& property, const T& value) {
        if (property == value) return;
        property = value;
        changed();
    }

    void onClose() override { leave(); }
    virtual void draw(Renderer&, const Matrix&, double /*alpha*/) {}  // the matrix maps its space to pixels

private:
    friend class Container;
    friend class Effect;
    friend class RenderTexture;
    friend class Stage;
    friend class Touches;
    Id listenToFrames(Callback<Ms> callback);
    void changeStage(bool onStage);
    virtual void markOnStage(bool onStage, std::vector<Ref<Node>>& listening);
    Matrix matrixToTop() const;
    bool isTouchedAround(Point local) const;
    void drawWithLook(Renderer& renderer, const Matrix& matrix, double alpha);

    double _x = 0, _y = 0, _pivotX = 0, _pivotY = 0, _scaleX = 1, _scaleY = 1;
    double _rotation = 0, _sine = 0, _cosine = 1, _alpha = 1;
    Size _touchSize;
    Container* _parent = nullptr;
    Ref<Effect> _effect;
    Blend _blend{};  // normal
    bool _visible = true, _touchable = true, _onStage = false;
    bool _takesEachTap = false, _takesEarlyTouches = false;
};

class Container : public Node {
public:
    Container();
    ~Container() override;

    // Puts a child on top of the others. The child leaves its former parent first.
    void add(Node& child);
    template <class T>
    Ref<T> add(Ref<T> child) {
        add(*child);
        return child;
    }
    void addAt(Node& child, std::size_t index);
    Ref<Node> remove(Node& child);  // the child is closed unless somebody keeps a Ref to it
    void removeAll();
    void swap(Node& one, Node& other);

    const std::vector<Ref<Node>>& children() const { return _children; }
    Node& childAt(std::size_t index) const { return *_children.at(index); }
    std::size_t indexOf(const Node& child) const;  // throws when it is no child of this container

    // An area in the container's own space. Content outside of it is not drawn, can't be touched and doesn't count
    // for the bounds. An empty area hides everything.
    void setClip(std::optional<Rect> clip) { change(_clip, clip); }
    const std::optional<Rect>& clip() const { return _clip; }
    void setMask(Ref<Mask> mask);
    const Ref<Mask>& mask() const { return _mask; }

    Rect localBounds() const override;
    Node* hit(Point local) override;

protected:
    void onClose() override;
    void draw(Renderer&, const Matrix&, double alpha) override;

private:
    void markOnStage(bool onStage, std::vector<Ref<Node>>& listening) override;
    void place(Node& child, std::size_t index);

    std::vector<Ref<Node>> _children;
    std::optional<Rect> _clip;
    Ref<Mask> _mask;
};

}  // namespace rt
