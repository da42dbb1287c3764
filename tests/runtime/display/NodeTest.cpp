/*
 * Checks the geometry of nodes and the rules of the tree they form. The first tests need no stage:
 * they set a transform, a size or a clip and read the bounds back. The later ones move children
 * between containers and let a subtree join and leave the root of the screen, where frames reach
 * it while the world runs.
 */
#include "runtime/display/Node.hpp"

#include "kit/Screen.hpp"
#include "runtime/display/Image.hpp"

using namespace rt;

namespace {

struct NodeTest : testing::Test {
    kit::World world;
    kit::Screen screen{world, {400, 300}};
};

Ref<Image> box(Rect area) {
    auto image = make<Image>(Size{area.width, area.height});
    image->setPosition({area.x, area.y});
    return image;
}

void expectNear(const Rect& rect, const Rect& expected) {
    EXPECT_NEAR(rect.x, expected.x, 1e-9);
    EXPECT_NEAR(rect.y, expected.y, 1e-9);
    EXPECT_NEAR(rect.width, expected.width, 1e-9);
    EXPECT_NEAR(rect.height, expected.height, 1e-9);
}

}  // namespace

TEST_F(NodeTest, BoundsFollowPivotScaleAndRotation) {
    auto image = box({100, 50, 40, 20});
    // The pivot lies on the position, so the left edge is 100 - 10 = 90 and the top 50 - 10 = 40.
    image->setPivot({10, 10});
    expectNear(image->bounds(), {90, 40, 40, 20});
    // Local x runs from -10 to 30 around the pivot. Times -2, that is 20 to -60, hence 40 to 120
    // on the outside.
    image->setScaleX(-2);
    expectNear(image->bounds(), {40, 40, 80, 20});
    image->setScaleX(1);
    // The quarter turn sends local x down the y axis: y runs from 50 - 10 to 50 + 30. Turned the
    // other way, the box would begin at 20.
    image->setRotation(M_PI / 2);
    expectNear(image->bounds(), {90, 40, 20, 40});
}

TEST_F(NodeTest, AWidthRescalesAndComesBackFromNothing) {
    auto image = box({0, 0, 40, 20});
    image->setScaleX(-1);
    // A scale of zero has no sign, so the mirroring has to be remembered elsewhere for 80 / 40 to
    // come back as -2.
    image->setWidth(0);
    image->setWidth(80);
    EXPECT_EQ(image->scaleX(), -2) << "still mirrored";
    EXPECT_EQ(image->height(), 20);
}

TEST_F(NodeTest, AContainerMeasuresWhatItHoldsWithinItsClip) {
    auto container = make<Container>();
    container->setPosition({10, 10});
    EXPECT_EQ(container->bounds(), (Rect{10, 10, 0, 0}));
    container->add(box({20, 0, 50, 50}));
    container->add(box({100, 0, 50, 50}))->setVisible(false);
    EXPECT_EQ(container->localBounds(), (Rect{20, 0, 130, 50})) << "hidden parts count";
    // The children span 20 to 150. The clip ends at 60, which leaves a width of 40.
    container->setClip(Rect{0, 0, 60, 60});
    EXPECT_EQ(container->localBounds(), (Rect{20, 0, 40, 50}));
}

TEST_F(NodeTest, ChildrenMoveBetweenContainersAndKeepTheirOrder) {
    auto from = make<Container>(), to = make<Container>();
    auto first = from->add(box({0, 0, 1, 1})), second = from->add(box({0, 0, 1, 1}));
    from->add(*first);
    EXPECT_EQ(from->indexOf(*first), 1u) << "adding again moves to the top";
    to->addAt(*second, 0);
    EXPECT_EQ(from->children().size(), 1u);
    // The container holds one child, so index 2 would leave a gap.
    EXPECT_THROW(to->addAt(*first, 2), Error);
    EXPECT_THROW(to->add(*to), Error);
    // The first box still belongs to the other container.
    EXPECT_THROW(to->remove(*first), Error);

    Node* dropped = to->add(make<Container>()).get();
    Ref<Node> held(dropped);
    to->close();
    EXPECT_TRUE(second->parent() == nullptr && !second->closed()) << "somebody holds it";
}

TEST_F(NodeTest, JoiningTheStageIsToldToTheWholeTree) {
    struct Witness : Object {
        std::string heard;
    };
    auto witness = make<Witness>();
    auto outer = make<Container>();
    auto inner = outer->add(make<Container>());
    inner->sigAdded.add(witness.get(), [&] { witness->heard += "+"; });
    inner->sigRemoved.add(witness.get(), [&] { witness->heard += "-"; });
    int frames = 0;
    // Registered before the node is on the stage: the first 100 ms must add nothing, or the count
    // would be near 12 instead of 6.
    inner->onFrame(witness.get(), [&] { ++frames; });
    EXPECT_THROW(inner->toStage({}), Error);
    world.run(100_ms);
    // Only the outer container is added, yet the listeners sit on the inner one.
    screen.root().add(outer);
    world.run(100_ms);
    EXPECT_NEAR(frames, 6, 1) << "frames count on the stage only";
    outer->leave();
    EXPECT_EQ(witness->heard, "+-");
}
