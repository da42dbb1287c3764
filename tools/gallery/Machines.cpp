/*
 * Shows a lobby list with sample machines in various sizes and states, without a server. Each row
 * of SAMPLES becomes a model in modelOf(), with a picture cut to the size of its tile, and the
 * list draws these models. A tap comes back to answer(), which changes the model in place and has
 * the list show the change. squareMachine() makes a single model of the same kind for other pages.
 */
#include "gallery/Machines.hpp"

#include "common/utils/Text.hpp"
#include "desktop/PictureCutter.hpp"
#include "gallery/Page.hpp"
#include "kit/Skin.hpp"
#include "runtime/display/Picture.hpp"

namespace gallery {

using namespace kelo;
using namespace rt;

namespace {

// The samples are written by position, so the order of the fields is part of the table:
// {"frostfox", "", {}, 1, 45} means level 1 and 45 percent. Fields left out at the end take these
// defaults.
struct Sample {
    const char *id, *flags = "";  // as the server names them, separated by spaces
    SlotLobbyItemModel::Marks marks = {};
    int level = 1;
    int loaded = 0;  // percent; 100: ready
    bool isProcessing = false;
};

const Sample SAMPLES[] = {
    {"canyonrush", "isnew doublexp grid2x2", {.isNew = true}},
    {"honeyhollow", "featured grid1x2"},
    {"frostfox", "", {}, 1, 45},
    {"starowl", "", {}, 1, 1},
    {"pearlreef", "p2ponly", {.isP2PLocked = true}},
    {"frogroyal", "", {.isLevelLocked = true}, 12},
    {"penguinexpress", "highlimit grid1x2", {.isHighRoller = true}},
    {"toucantango", "", {}, 1, 100},
    {"dragonbakery", "", {.isLevelLocked = true, .isPurchasable = true}, 15},
    {"cometcandy", "doublexp doublebets"},
    {"teapotfortune", "haunted", {.isSeasonal = true}},
    {"moonharbour", "featured grid2x2", {.isComingSoonLocked = true}},
    {"champions", "grid2x2", {.isLevelLocked = true}, 30},
    {"moneymeadow", "", {}, 1, 99, true},
    {"nopicture"},
};

// The machine's picture, cut as the app does it for the lobby.
std::optional<Path> picture(const std::string& id, LobbySkinStyleSize size) {
    const LobbyFileUtils areas;
    // Indexed by the number of the size, so the order must be that of LobbySkinStyleSize.
    const Rect sizes[] = {areas.icon_1x1, areas.icon_1x2, areas.icon_2x2};
    const std::string percent = phoneOrTablet("_75", "_50");
    auto source = file::read(kit::package().parent() / "static" / "icons" / (id + percent + ".png"));
    // Without a source the model simply has no picture.
    if (!source) return {};
    const PictureCut wanted{sizes[int(size)], double(areas.cornerRadius), 1, {}};
    // The size is part of the name, or the square and the wide cut of one machine would overwrite
    // each other.
    Path result = folders().cache / (id + percent + "_" + std::to_string(int(size)) + ".png");
    file::write(result, encodePicture(cut(decodePicture(*source), wanted)));
    return result;
}

Ref<SlotLobbyItemModel> modelOf(const Sample& sample) {
    auto skin = make<LobbyMetaDataSlotSkin>(sample.id);
    skin->minimumLevel = sample.level;
    // The flags must be in place before the size is asked for below, as sizes such as grid2x2 come
    // from them. Phones show every machine as a square, whatever its flags say.
    for (const std::string& flag : StringTools::split(sample.flags, ' ')) skin->addFlag(flag);
    skin->addStyle("header_text", "");
    const auto size = phoneOrTablet(LobbySkinStyleSize::SQUARE, skin->size());
    auto item = make<SlotLobbyItemModel>(make<AndroidSlotModel>(skin, nullptr), size, sample.marks);
    item->picture = picture(sample.id, size);
    // 0 and 100 are the two ends at which nothing is queued; 1, 45 and 99 count as under way.
    item->isQueuedToLoad = sample.loaded > 0 && sample.loaded < 100;
    item->loadProgress = sample.loaded;
    item->isProcessing = sample.isProcessing;
    item->slot->isReadyAndNotYetPlayed = sample.loaded == 100;
    return item;
}

}  // namespace

// Always a square tile for level 15; whether it looks locked depends on the marks that the caller
// passes.
Ref<SlotLobbyItemModel> squareMachine(const std::string& id, SlotLobbyItemModel::Marks marks) {
    auto skin = make<LobbyMetaDataSlotSkin>(id);
    skin->minimumLevel = 15;
    auto item =
        make<SlotLobbyItemModel>(make<AndroidSlotModel>(skin, nullptr), LobbySkinStyleSize::SQUARE, marks);
    item->picture = picture(id, item->size);
    return item;
}

// The list is lower than the page by 200 on phones and starts at 115, which leaves 85 free below
// it; on tablets it is 160, 95 and 65. The scene is added first, so it lies behind the list.
Machines::Machines(const CompatibleAssetsManager& assets, Size size)
    : _list(make<LobbyList>(assets, Size{size.width, size.height - phoneOrTablet(200, 160)}, false)) {
    auto scene = add(make<Image>(assets.getTexture("lobby/scene")));
    scene->setWidth(size.width);
    add(*_list);
    _list->setY(phoneOrTablet(115, 95));
    List<SlotLobbyItemModel> items;
    for (const Sample& sample : SAMPLES) items.push_back(modelOf(sample));
    _list->setLobbyIcons(items, {});
    _list->sigItemTouched.add(this, &Machines::answer);
}

void Machines::answer(const Ref<ILobbyItemModel>& item) {
    auto machine = item.as<SlotLobbyItemModel>();
    // A locked machine only gets unlocked by this tap, and its download stays as it was.
    if (machine->marks.isLevelLocked) {
        machine->slot->isRecentlyUnlocked = true;
        return _list->showUnlockedSlots(false);
    }
    machine->loadProgress = machine->loadProgress < 100 ? machine->loadProgress + 33 : 0;
    machine->isQueuedToLoad = machine->loadProgress > 0 && machine->loadProgress < 99;
    // Three taps of 33 lead from 0 to 99, not to 100, so 99 already counts as loaded.
    machine->slot->isReadyAndNotYetPlayed = machine->loadProgress >= 99;
    _list->redrawIcon(item);
}

}  // namespace gallery
