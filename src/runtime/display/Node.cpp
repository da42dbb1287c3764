/*
 * Keeps the tree of things on screen: where nodes are, how they are drawn, which one is touched
 * and whether they are on the stage. Drawing goes down the tree, and each node multiplies its
 * matrix and alpha with those of its parent. Touches go down with inverted matrices, from the
 * front to the back. Changes to the tree first update the links between parent and child and then
 * the stage state, and listeners are called last. Visible changes end in changed(), which asks the
 * stage to redraw.
 */
#include "runtime/display/Node.hpp"

#include "runtime/display/Effect.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"

namespace rt {

// ---- Node

Node::Node() = default;
Node::~Node() = default;

void Node::changed() {
    Stage::redraw();
}

double Node::get(Prop prop) const {
    switch (prop) {
        case Prop::x: return _x;
        case Prop::y: return _y;
        case Prop::pivotX: return _pivotX;
        case Prop::pivotY: return _pivotY;
        case Prop::scaleX:
        // The common scale reads only the horizontal one, while set() changes both.
        case Prop::scale: return _scaleX;
        case Prop::scaleY: return _scaleY;
        case Prop::rotation: return _rotation;
        case Prop::alpha: return _alpha;
        case Prop::width: return width();
        case Prop::height: return height();
    }
    return 0;
}

void Node::set(Prop prop, double value) {
    switch (prop) {
        case Prop::x: return setX(value);
        case Prop::y: return setY(value);
        case Prop::pivotX: return setPivot({value, _pivotY});
        case Prop::pivotY: return setPivot({_pivotX, value});
        case Prop::scaleX: return setScaleX(value);
        case Prop::scaleY: return setScaleY(value);
        case Prop::scale: return setScale(value);
        case Prop::rotation: return setRotation(value);
        case Prop::alpha: return setAlpha(value);
        case Prop::width: return setWidth(value);
        case Prop::height: return setHeight(value);
    }
}

void Node::setRotation(double radians) {
    if (_rotation == radians) return;
    _rotation = radians;
    // Kept for matrix(), which needs both each time and would otherwise calculate them again.
    _sine = std::sin(radians);
    _cosine = std::cos(radians);
    changed();
}

void Node::setWidth(double width) {
    // A mirrored node stays mirrored, and a node with scale 0 gets a size again.
    _scaleX = std::copysign(1, _scaleX);
    // The scale is 1 or -1 here, so this measures the natural width. With a natural width of 50
    // and a scale of -3, setting 100 gives -2. A node without width keeps 1 or -1, as there is
    // nothing to divide by.
    if (double natural = this->width(); natural > 0) _scaleX *= width / natural;
    changed();
}

void Node::setHeight(double height) {
    _scaleY = std::copysign(1, _scaleY);
    if (double natural = this->height(); natural > 0) _scaleY *= height / natural;
    changed();
}

void Node::setEffect(Ref<Effect> effect) {
    _effect = std::move(effect);
    changed();
}

// Scales, then rotates, then moves the pivot to (_x, _y). With pivotX = 10, a scale of 2, no
// rotation and x = 100, tx is 80, so the local point 10 lands on 100.
Matrix Node::matrix() const {
    double a = _cosine * _scaleX, b = _sine * _scaleX, c = -_sine * _scaleY, d = _cosine * _scaleY;
    return {a, b, c, d, _x - a * _pivotX - c * _pivotY, _y - b * _pivotX - d * _pivotY};
}

Matrix Node::matrixToTop() const {
    Matrix result = matrix();
    // Each ancestor's matrix goes on the left, because it is applied after those below it.
    for (const Node* node = _parent; node; node = node->_parent) result = node->matrix() * result;
    return result;
}

Matrix Node::matrixToStage() const {
    if (!_onStage) fail(0, "the node is not on the stage");
    return matrixToTop();
}

// Goes up to the common top and back down into the other space. The way down needs an inverse, so
// neither that space nor its ancestors may have a scale of 0.
Matrix Node::matrixTo(const Node& space) const {
    auto top = [](const Node* node) {
        while (node->_parent) node = node->_parent;
        return node;
    };
    if (top(this) != top(&space)) fail(0, "the nodes have no common ancestor");
    return space.matrixToTop().inverted() * matrixToTop();
}

Node* Node::hit(Point local) {
    Rect area = localBounds();
    return !area.empty() && area.contains(local) ? this : nullptr;
}

// Widens the area evenly on both sides up to the touch size, and never shrinks it. With a width of
// 20 and a touch width of 44, 12 are added on each side.
Rect Node::touchBounds() const {
    const Rect area = localBounds();
    const double across = std::max(_touchSize.width - area.width, 0.) / 2,
                 down = std::max(_touchSize.height - area.height, 0.) / 2;
    return {area.x - across, area.y - down, area.width + 2 * across, area.height + 2 * down};
}

// Accepts a touch near the node unless it is directly on a visible sibling that has a touch size
// itself. Needs a parent; Container::hit() only asks its own children.
bool Node::isTouchedAround(Point local) const {
    if (_touchSize.width <= 0 || !touchBounds().contains(local)) return false;
    const Point inParent = matrix() * local;
    return std::none_of(_parent->children().begin(), _parent->children().end(), [&](const Ref<Node>& other) {
        return other != this && other->visible() && other->_touchSize.width > 0 &&
               other->bounds().contains(inParent);
    });
}

void Node::leave() {
    if (_parent) _parent->remove(*this);
}

bool Node::isWithin(const Node& ancestor) const {
    for (const Node* node = this; node; node = node->_parent)
        if (node == &ancestor) return true;
    return false;
}

// Marks the whole subtree before any listener runs, so listeners see a consistent state. The list
// holds references, which keep the nodes alive even if a listener removes them.
void Node::changeStage(bool onStage) {
    if (_onStage == onStage) return;
    std::vector<Ref<Node>> listening;
    markOnStage(onStage, listening);
    for (auto& node : listening)  // an earlier listener may have moved a node again
        if (node->_onStage == onStage) (onStage ? node->sigAdded : node->sigRemoved).dispatch();
}

void Node::markOnStage(bool onStage, std::vector<Ref<Node>>& listening) {
    _onStage = onStage;
    if (!(onStage ? sigAdded : sigRemoved).empty()) listening.emplace_back(this);
}

Id Node::listenToFrames(Callback<Ms> callback) {
    return stage().sigFrame.add(this, [this, callback](Ms elapsed) {
        // The subscription remains when the node leaves the stage, so the callback is skipped
        // until it is back.
        if (_onStage) callback(elapsed);
    });
}

void Node::render(Renderer& renderer, const Matrix& matrix, double alpha) {
    if (!_visible || (alpha *= _alpha) <= 0) return;
    drawWithLook(renderer, matrix * this->matrix(), alpha);
}

void Node::drawWithLook(Renderer& renderer, const Matrix& matrix, double alpha) {
    if (!_effect && _blend == Blend::normal) return draw(renderer, matrix, alpha);
    const Look outer = renderer.look();
    // Changes just the blend mode and passes on the shader and values that are already set. The
    // look also applies to whatever is drawn inside this node, and is put back afterwards.
    if (_blend != Blend::normal) renderer.setLook({_blend, outer.shader, outer.values});
    _effect ? _effect->draw(renderer, *this, matrix, alpha) : draw(renderer, matrix, alpha);
    renderer.setLook(outer);
}

// ---- Container

Container::Container() = default;
Container::~Container() = default;

void Container::onClose() {
    Node::onClose();
    removeAll();
}

void Container::add(Node& child) {
    place(child, _children.size());
}

void Container::addAt(Node& child, std::size_t index) {
    if (index > _children.size()) fail(0, "no place " + std::to_string(index) + " in the container");
    place(child, index);
}

void Container::place(Node& child, std::size_t index) {
    // A node counts as within itself, so this refuses both the container itself and any of its
    // ancestors, which would make a loop in the tree.
    if (isWithin(child)) fail(0, "a node cannot contain itself");
    // Keeps the child alive while its old parent lets go of it.
    Ref<Node> held(&child);
    // A child that only changes its place does not leave the stage, so it gets no removed and
    // added signals.
    if (child._parent == this)
        _children.erase(_children.begin() + indexOf(child));
    else
        child.leave();
    // Taking the child out may have made the list shorter: with 3 children, moving one to index 3
    // puts it at 2, the new end.
    _children.insert(_children.begin() + std::min(index, _children.size()), held);
    child._parent = this;
    changed();
    child.changeStage(onStage());
}

Ref<Node> Container::remove(Node& child) {
    Ref<Node> held(&child);
    _children.erase(_children.begin() + indexOf(child));
    child._parent = nullptr;
    changed();
    // Comes after the child is detached, so that listeners find it without a parent. The held
    // reference keeps it alive until the caller has it.
    child.changeStage(false);
    return held;
}

void Container::removeAll() {
    while (!_children.empty()) remove(*_children.back());
}

void Container::swap(Node& one, Node& other) {
    std::swap(_children[indexOf(one)], _children[indexOf(other)]);
    changed();
}

std::size_t Container::indexOf(const Node& child) const {
    auto found = std::find(_children.begin(), _children.end(), &child);
    if (found == _children.end()) fail(0, "the node is not a child of this container");
    return found - _children.begin();
}

void Container::setMask(Ref<Mask> mask) {
    // A mask whose shape is empty at this moment counts as no mask.
    _mask = mask && !mask->empty() ? std::move(mask) : nullptr;
    changed();
}

Rect Container::localBounds() const {
    Rect area;
    // Starts with a real child, because the empty default area would pull the container's origin
    // into the bounds. Hidden children count as well.
    if (!_children.empty()) area = _children.front()->bounds();
    for (auto& child : _children) area = area.united(child->bounds());
    return _clip ? area.intersected(*_clip) : area;
}

Node* Container::hit(Point local) {
    if (_clip && (_clip->empty() || !_clip->contains(local))) return nullptr;
    // Later children are drawn over earlier ones, so the search starts at the end.
    for (auto child = _children.rbegin(); child != _children.rend(); ++child) {
        Node& node = **child;
        if (!node.visible() || !node.touchable()) continue;
        Matrix matrix = node.matrix();
        // A node scaled to 0 cannot be touched, and its matrix has no inverse.
        if (matrix.determinant() == 0) continue;
        const Point inNode = matrix.inverted() * local;
        if (Node* found = node.hit(inNode)) return found;
        // The wider touch area counts only after the node itself was missed. If this fails too,
        // the search goes on with the nodes behind.
        if (node.isTouchedAround(inNode)) return &node;
    }
    return nullptr;
}

void Container::markOnStage(bool onStage, std::vector<Ref<Node>>& listening) {
    Node::markOnStage(onStage, listening);
    for (auto& child : _children) child->markOnStage(onStage, listening);
}

void Container::draw(Renderer& renderer, const Matrix& matrix, double alpha) {
    if (_clip) {
        if (_clip->empty()) return;
        // The clip is always upright: for a rotated container it is the rectangle around the
        // rotated area.
        renderer.pushClip(matrix.boundsOf(*_clip));
    }
    // Skips the children when nothing would be visible. end() runs only if begin() returned true,
    // but the clip pushed above is popped in either case.
    if (!renderer.visible().empty() && (!_mask || _mask->begin(renderer, matrix))) {
        for (auto& child : _children) child->render(renderer, matrix, alpha);
        if (_mask) _mask->end(renderer, matrix);
    }
    if (_clip) renderer.popClip();
}

}  // namespace rt
