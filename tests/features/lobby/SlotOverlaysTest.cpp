#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "model/machines/SlotLoads.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/Register.hpp"
#include "shell/screen/ViewState.hpp"

using namespace kelo;
using rt::make;

namespace {

struct SlotOverlays : kit::ViewTest {
    SlotOverlays() {
        registerOverlay(core);
        witness->hear(NotesLobby::SLOT_ICON_SELECTED, [](auto& item) { return item->id(); });
        core.add(witness);
        core.add(make<LobbyIconsProxy>());
        core.add(make<SlotLoadManagerProxy>());
        core.add(make<ViewStateProxy>());
        core.add(make<OverlayProxy>());
        core.add(make<OverlayContainerMediator>(
            screen.root().add(make<OverlayContainerView>(rt::Rect{0, 0, size.width, size.height}))));
    }
    void showUnlocked(std::vector<const char*> ids) {
        List<SlotLobbyItemModel> machines;
        for (const char* id : ids)
            machines.push_back(
                make<SlotLobbyItemModel>(make<AndroidSlotModel>(make<LobbyMetaDataSlotSkin>(id), nullptr),
                                         LobbySkinStyleSize::SQUARE, SlotLobbyItemModel::Marks()));
        core.proxy<LobbyIconsProxy>().setLobbyItems(machines, {});
        core.proxy<OverlayProxy>().addOverlay(make<UnlockedSlotOverlayMediator>(
            make<UnlockedSlotOverlay>(*assets, std::vector(machines.begin(), machines.end()))));
        world.run(1_s);
    }
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, SlotOverlays, testing::Values(DeviceLayout::PHONE), kit::nameOfLayout);

TEST_P(SlotOverlays, NewMachinesComeOneByOneAndTheLastCanBePlayed) {
    showUnlocked({"a", "b"});
    screen.tap("NEXT");
    EXPECT_FALSE(screen.find("a"));
    EXPECT_TRUE(screen.find("b"));
    const rt::Point play = kit::middleOf(*screen.find("PLAY NOW"));
    screen.tap(play);
    screen.tapAgain(play);
    EXPECT_EQ(witness->take(), "") << "it has not gone yet";
    world.run(1_s);
    EXPECT_EQ(witness->take(), "b ");
    EXPECT_FALSE(screen.find("b"));

    showUnlocked({"a", "b"});
    screen.tap("close");
    EXPECT_TRUE(screen.find("b")) << "only the first one needs no answer";
    screen.tap("close");
    world.run(1_s);
    EXPECT_EQ(witness->take(), "");
    EXPECT_FALSE(core.proxy<OverlayProxy>().isShowingOverlay());

    showUnlocked({"a", "b"});
    screen.tap("LATER");
    world.run(1_s);
    EXPECT_EQ(witness->take(), "");
    EXPECT_FALSE(core.proxy<OverlayProxy>().isShowingOverlay());
}
