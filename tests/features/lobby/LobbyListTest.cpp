#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/lobby/screen/LobbyList.hpp"
#include "kit/Allocations.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"

using namespace kelo;
using rt::make;

namespace {

constexpr auto SQUARE = LobbySkinStyleSize::SQUARE, TOWER = LobbySkinStyleSize::TOWER;
using Marks = SlotLobbyItemModel::Marks;

// Shows only the list, on a plain background, with machines that exist only in these tests.
struct LobbyListTest : kit::ViewTest {
    LobbyListTest() {
        witness->hear(NotesLobby::SLOT_ICON_SELECTED, [](auto& item) { return item->id(); })
            .hear(NotesLobbyView::LOBBY_SCROLLED, "scrolled")
            .hear(NotesLobbyView::LOBBY_RESET, "back");
        core.add(witness);
        core.add(make<LobbyIconsProxy>());
        screen.stage->setClearColour(0x7A1F22);
    }
    Ref<SlotLobbyItemModel> machine(std::string id, std::string_view flags = {}, Marks marks = {},
                                    int level = 1) {
        auto skin = make<LobbyMetaDataSlotSkin>(std::move(id));
        skin->minimumLevel = level;
        for (const std::string& flag : StringTools::split(flags, ' ')) skin->addFlag(flag);
        if (!flags.empty()) skin->addStyle("header_text", "special");
        const auto size = GetParam() == DeviceLayout::PHONE ? SQUARE : skin->size();
        auto item = make<SlotLobbyItemModel>(make<AndroidSlotModel>(skin, nullptr), size, marks);
        items.push_back(item);
        return item;
    }
    void show() {
        core.proxy<LobbyIconsProxy>().setLobbyItems(items, {});
        if (list) return;
        list = screen.root().add(make<LobbyList>(*assets, rt::Size{size.width, size.height - 200}, false));
        list->setY(115);
        core.add(make<LobbyListMediator>(list));
        world.run(50_ms);
    }

    Ref<kit::Witness> witness = make<kit::Witness>();
    List<SlotLobbyItemModel> items;
    Ref<LobbyList> list;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Layouts, LobbyListTest, kit::LAYOUTS, kit::nameOfLayout);

TEST_P(LobbyListTest, TellsWhatIsSpecialAboutAMachine) {
    struct Case {
        const char* flags;
        Marks marks;
        const char* text;  // null: no text
        const char* header = "";
    };
    const Case cases[] = {{"isnew featured", {.isNew = true}, "New"},
                          {"featured", {}, "Featured"},
                          {"highlimit", {.isHighRoller = true}, "High limit"},
                          {"haunted isnew", {.isNew = true, .isSeasonal = true}, "HAUNTED"},
                          {"p2ponly isnew", {.isNew = true, .isP2PLocked = true}, "Premium slot"},
                          {"isnew", {.isNew = true}, "1024 ways", "1024 ways"},
                          {"isnew", {.isNew = true, .isLevelLocked = true}, "Level 7"},
                          {"", {.isComingSoonLocked = true}, "Coming soon"},
                          {"", {.isNew = true}, nullptr}};
    for (const auto& [flags, marks, text, header] : cases) {
        items.clear();
        machine("a", flags, marks, 7)->slot->metaDataObject->headerText = header;
        show();
        if (text)
            EXPECT_TRUE(screen.find(text)) << text;
        else
            EXPECT_FALSE(screen.find("New"));
    }
}

TEST_P(LobbyListTest, FillsColumnsAndCoversNoMachine) {
    struct Case {
        std::vector<const char*> flags;
        int messages;
        std::vector<rt::Point> places;
    };
    const Case tablet[] = {
        {{"", "", "grid1x2", "grid2x2", "", ""}, 1, {{30, 0}, {282, 0}, {282, 284}, {534, 0}, {786, 0}}},
        {{"grid1x2", "", ""}, 1, {{30, 0}, {282, 0}, {534, 0}, {534, 284}}},
        {{"", "grid1x2"}, 1, {{30, 0}, {282, 0}, {534, 0}}},
        {{""}, 1, {{30, 0}, {282, 0}}},
        {{}, 1, {{30, 0}}}};
    const Case phone[] = {{{"", "grid1x2", "", ""}, 0, {{30, 0}, {382, 0}, {734, 0}, {1086, 0}}}};
    show();
    for (const auto& [flags, messages, places] :
         phoneOrTablet(std::span<const Case>(phone), std::span<const Case>(tablet))) {
        items.clear();
        for (const char* flag : flags) machine("m" + std::to_string(items.size()), flag);
        List<ILobbyItemModel> motd;
        for (int i = 0; i < messages; ++i) motd.push_back(make<MotdLobbyItemModel>(make<IControlMessage>()));
        core.proxy<LobbyIconsProxy>().setLobbyItems(items, motd);
        std::vector<rt::Point> shown;
        for (const auto& tile : list->content().children()) shown.push_back(tile->position());
        std::ranges::sort(shown, {}, [](rt::Point at) { return std::pair(at.x, at.y); });
        for (std::size_t i = 0; i < places.size(); ++i) EXPECT_EQ(shown.at(i), places[i]) << i;
    }
}

TEST_P(LobbyListTest, ATapChoosesAndADragScrolls) {
    for (int i = 0; i < 30; ++i) machine("m" + std::to_string(i));
    core.proxy<LobbyIconsProxy>().currentLobbyPosition = 1200;  // where the last visit has left it
    show();
    world.run(1_s);
    EXPECT_EQ(list->scrollPosition(), 1200);
    EXPECT_EQ(witness->take(), "scrolled ");
    core.send(NotesLobbyView::RESET_LOBBY_VIEW_POSITION);
    world.run(2_s);
    EXPECT_EQ(list->scrollPosition(), 0);
    EXPECT_EQ(witness->take(), "back ");

    const rt::Point first{150, 250}, far{1000, 250};
    screen.tap(first);
    EXPECT_EQ(witness->take(), "m0 ");
    screen.drag(far, first, 200_ms);
    screen.tapAgain(first);
    world.run(2_s);
    EXPECT_EQ(witness->take(), "scrolled ") << "the tap has only stopped it";
    const double place = list->scrollPosition();
    show();
    EXPECT_EQ(list->scrollPosition(), place) << "whatever has changed";
}

TEST_P(LobbyListTest, FollowsADownloadAlsoWhileOutOfSight) {
    auto item = machine("a");
    for (int i = 0; i < 30; ++i) machine("m" + std::to_string(i));
    show();
    auto load = [&](int progress) {
        item->isQueuedToLoad = progress > 0 && progress < 100;
        item->loadProgress = progress;
        item->slot->isReadyAndNotYetPlayed = progress == 100;
        core.send(NotesLobby::REDRAW_LOBBY_ICON, item);
    };
    load(1);
    EXPECT_TRUE(screen.find("Waiting..."));
    load(50);
    world.run(2.1_s);
    EXPECT_TRUE(screen.find("Downloading"));
    world.run(2_s);
    EXPECT_TRUE(screen.find("Tap to cancel"));
    load(0);
    EXPECT_FALSE(screen.find("Tap to cancel"));

    load(40);
    list->setScrollPosition(5000);
    load(100);
    list->setScrollPosition(0);
    EXPECT_TRUE(screen.find("Ready to play"));
}

TEST_P(LobbyListTest, OpensLocksInFrontOfThePlayer) {
    for (int i = 0; i < 30; ++i) machine("m" + std::to_string(i));
    auto item = machine("late", "", {}, 9);
    item->slot->isRecentlyUnlocked = true;
    show();
    world.run(1.6_s);
    EXPECT_GT(list->scrollPosition(), 0);
    EXPECT_TRUE(screen.find("Level 9"));
    save("unlocked");
    world.run(1.5_s);
    EXPECT_FALSE(screen.find("Level 9"));

    const double place = list->scrollPosition();
    items[0]->slot->isRecentlyUnlocked = true;  // while the lobby is open
    show();
    world.run(2_s);
    EXPECT_EQ(list->scrollPosition(), place);
    EXPECT_FALSE(items[0]->slot->isRecentlyUnlocked);
}

TEST_P(LobbyListTest, ScrollsWithoutTakingMemory) {
    for (int i = 0; i < 200; ++i) machine("m" + std::to_string(i), "featured");
    show();
    EXPECT_LT(list->content().children().size(), 20u);
    auto scroll = [&](double from) {
        for (double way = 0; way < 10; ++way) {
            list->scrollTo(from + way);
            screen.stage->frame(1_s / 60);
        }
    };
    scroll(100);
    const std::size_t before = kit::allocations();
    scroll(100);
    EXPECT_EQ(kit::allocations(), before);
}
