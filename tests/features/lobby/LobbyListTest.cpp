#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/lobby/Register.hpp"
#include "features/lobby/screen/LobbyList.hpp"
#include "kit/Search.hpp"
#include "kit/ViewTest.hpp"
#include "kit/Witness.hpp"
#include "services/network/FakeConnection.hpp"
#include "services/network/MobileSessionProxy.hpp"

using namespace kelo;
using rt::make;
using rt::operator""_ms;
using rt::operator""_s;

namespace {

constexpr auto SQUARE = LobbySkinStyleSize::SQUARE, TOWER = LobbySkinStyleSize::TOWER,
               QUAD = LobbySkinStyleSize::QUAD;
using Marks = SlotLobbyItemModel::Marks;

// The list alone, on a plain wall, with machines that exist only here.
struct LobbyListTest : kit::ViewTest {
    LobbyListTest() {
        registerLobby(core);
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
    machine("a", "isnew doublexp grid2x2", {.isNew = true});
    machine("b", "featured grid1x2");
    machine("c", "p2ponly", {.isP2PLocked = true});
    machine("d", "", {.isLevelLocked = true}, 12);
    show();
    EXPECT_EQ(ComponentSkinMap::faults(), std::vector<std::string>());
    save("list");
    for (const char* text : {"New", "Featured", "Premium slot"}) EXPECT_TRUE(screen.find(text)) << text;
}
