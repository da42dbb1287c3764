#include "features/lobby/LobbyPictures.hpp"

#include <cctype>

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/machines/SlotStatus.hpp"
#include "runtime/file/File.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

namespace {

std::string iconAddress(const IMobileSlotModel& slot) {
    constexpr int OF_PHONES = 75, OF_TABLETS = 50;  // percent
    return slot.metaDataObject->getIconURL(phoneOrTablet(OF_PHONES, OF_TABLETS));
}

// The name for the machine's picture files: the part of the address between the last slash and ".png". Two machines
// may have the same name.
std::string nameOf(const IMobileSlotModel& slot) {
    constexpr std::size_t LONGEST = 60;
    std::string name = iconAddress(slot);
    name = name.substr(name.rfind('/') + 1);
    name = name.substr(0, std::min(name.find(".png"), LONGEST));
    for (char& letter : name)
        if (!std::isalnum(static_cast<unsigned char>(letter)) && letter != '-') letter = '_';
    return name;
}

constexpr const char* SUFFIXES[] = {"1x1", "1x2", "2x2"};  // by the size of the tile

rt::Path cutFile(const IMobileSlotModel& slot, LobbySkinStyleSize size) {
    return slot.lobbyIconFolder() / (nameOf(slot) + SUFFIXES[int(size)] + ".png");
}

}  // namespace

PictureSource LobbyPicturesProxy::find(const IMobileSlotModel& slot, LobbySkinStyleSize size) const {
    const std::string carried =
        "sloticons/icon_" + slot.id() + (size == LobbySkinStyleSize::SQUARE ? "" : SUFFIXES[int(size)]);
    const auto& core = *this->core().proxy<MobileAssetsManagerProxy>().assetManager->assetPack;
    if (rt::Texture picture = core.texture(carried)) return picture;
    return cutFile(slot, size);
}

void LobbyPicturesProxy::onRegister() {
    core().proxy<ToolsExtProxy>().tools->events.add(NxToolsEvent::TYPE_PROCESS_LOBBY_IMAGES, this,
                                                    &LobbyPicturesProxy::cut);
}

std::optional<PictureSource> LobbyPicturesProxy::get(const Ref<IMobileSlotModel>& slot,
                                                     LobbySkinStyleSize size) {
    const PictureSource picture = find(*slot, size);
    const auto* file = std::get_if<rt::Path>(&picture);
    if (!file) return picture;
    if (_onTheirWay.contains(slot->id())) return {};
    if (rt::file::exists(*file)) return picture;
    if (std::string address = iconAddress(*slot); !address.empty()) load(slot, address);
    return {};
}

// Removes the machine's folder first, and with it the pictures that the machine had before.
void LobbyPicturesProxy::load(const Ref<IMobileSlotModel>& slot, const std::string& address) {
    _onTheirWay.insert(slot->id());
    const rt::Path folder = slot->lobbyIconFolder(), source = folder / (nameOf(*slot) + ".png");
    auto remove = [folder] { return rt::file::exists(folder) ? rt::file::removeTree(folder) : std::nullopt; };
    rt::loop().work(rt::Worker::files, this, remove, [=, this](const rt::file::Failure& failure) {
        if (failure)
            logger<LobbyPicturesProxy>().error("Failed to delete lobby icons folder: " + folder.text());
        auto load = core().proxy<CacheableLoadManagerProxy>().load(MobileAssetURLResolver::completed(address),
                                                                   source);
        load->sigComplete.once(this, [=, this] { loaded(slot, source); });
        load->sigFailed.once(this, [=, this] { _onTheirWay.erase(slot->id()); });
    });
}

void LobbyPicturesProxy::loaded(const Ref<IMobileSlotModel>& slot, const rt::Path& source) {
    _waiting.push_back({slot, source});
    cutNext();
}

void LobbyPicturesProxy::cutNext() {
    if (_isPaused || _cutting || _waiting.empty()) return;
    _cutting = std::move(_waiting.front());
    _waiting.pop_front();
    const LobbyFileUtils areas;
    std::vector<ProcessImageProperties> cuts;
    for (auto [size, area] : {std::pair{LobbySkinStyleSize::QUAD, areas.icon_2x2},
                              {LobbySkinStyleSize::TOWER, areas.icon_1x2},
                              {LobbySkinStyleSize::SQUARE, areas.icon_1x1}})
        if (area.width > 0)
            cuts.push_back({.rect = area,
                            .cornerRadius = areas.cornerRadius,
                            .filePath = cutFile(*_cutting->slot, size).text()});
    core().proxy<ToolsExtProxy>().tools->processLobbyImages(_cutting->source.text(), cuts, true);
}

void LobbyPicturesProxy::cut(NxToolsEvent& event) {
    if (!_cutting) return;
    Ref<IMobileSlotModel> slot = std::exchange(_cutting, std::nullopt)->slot;
    _onTheirWay.erase(slot->id());
    if (event.subtype == NxToolsEvent::SUBTYPE_SUCCESS) {
        send(NotesLobby::ADD_TEXTURE_TO_LOBBY_ICON, slot);
        sigArrived.dispatch(slot);
    } else {
        logger<LobbyPicturesProxy>().error("Failed to process lobby icon: " + slot->id() + ", " +
                                           event.extraparam.printed());
    }
    cutNext();
}

void LobbyPicturesProxy::remove(const IMobileSlotModel& slot) {
    if (!_onTheirWay.contains(slot.id())) rt::file::removeTree(slot.lobbyIconFolder());
}

void LobbyPicturesProxy::setPaused(bool paused) {
    _isPaused = paused;
    cutNext();
}

// ---- The measures of the pictures

SKINNABLE(LobbyFileUtils, Skinned, "com.kelo.mobile.slots.nox.model.lobby::LobbyFileUtils", cornerRadius,
          icon_1x1, icon_1x2, icon_2x2, motdOffset);

LobbyFileUtils::LobbyFileUtils() {
    applyComponentSkin(*this);
}

// ---- Commands

static List<ILobbyItemModel> messageTiles(const rt::Core& core) {
    constexpr auto PLACE = ControlMessageImageType::LOBBY;
    const auto& messages = core.proxy<MOTDProxy>();
    List<ILobbyItemModel> tiles;
    for (const auto& message : messages.getActiveMessages(PLACE))
        tiles.push_back(rt::make<MotdLobbyItemModel>(message));
    if (!core.proxy<MetaDataProxy>().hasFlag(FlagTypes::FINANCIAL_MOTD_SUPPRESSED))
        for (const auto& message : messages.getActiveFinancialMessages(PLACE))
            tiles.push_back(rt::make<MotdLobbyItemModel>(message));
    return tiles;
}

void RebuildLobbyIconListCommand::run() {
    auto& pictures = core().proxy<LobbyPicturesProxy>();
    auto& loads = core().proxy<SlotLoadManagerProxy>();
    const SlotPlayableStatus status(core());
    const bool isPhone = core().proxy<DeviceProxy>().layout() == DeviceLayout::PHONE;
    List<SlotLobbyItemModel> tiles;
    for (const auto& slot : core().proxy<SlotsProxy>().slots()) {
        const LobbyMetaDataSlotSkin& skin = *slot->metaDataObject;
        const auto size = isPhone ? LobbySkinStyleSize::SQUARE : skin.size();
        SlotLobbyItemModel::Marks marks{.isNew = slot->isNew(),
                                        .isLevelLocked = status.isLevelLocked(*slot),
                                        .isP2PLocked = status.isP2PLocked(*slot),
                                        .isComingSoonLocked = status.isComingSoonLocked(*slot),
                                        .isHighRoller = skin.hasFlag(FlagTypes::HIGH_ROLLER),
                                        .isSeasonal = skin.hasFlag(FlagTypes::SEASONAL),
                                        .isPurchasable = status.hasPrice(*slot)};
        auto tile = rt::make<SlotLobbyItemModel>(slot, size, marks);
        tile->picture = pictures.get(slot, size);
        tile->isQueuedToLoad = loads.containsLoadForSlot(*slot);
        tile->loadProgress = loads.getSlotLoadProgress(*slot);
        tile->isProcessing = loads.isSlotProcessing(*slot);
        tiles.push_back(tile);
    }
    core().proxy<LobbyIconsProxy>().setLobbyItems(std::move(tiles), isPhone ? nullptr : messageTiles(core()));
}

namespace {

class AddTextureToLobbyIconCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(slot->id());
        if (!tile) return;
        tile->picture = core().proxy<LobbyPicturesProxy>().get(slot, tile->size);
        send(NotesLobby::REDRAW_LOBBY_ICON, tile);
    }
};

class RemoveCorruptIconCommand : public rt::Simple<Ref<IMobileSlotModel>> {
    void run(Ref<IMobileSlotModel> slot) override {
        core().proxy<LobbyPicturesProxy>().remove(*slot);
        if (auto tile = core().proxy<LobbyIconsProxy>().getSlotItem(slot->id())) tile->picture.reset();
    }
};

class PauseLobbyIconProcessingCommand : public rt::Simple<> {
    void run() override { core().proxy<LobbyPicturesProxy>().setPaused(true); }
};

class ResumeLobbyIconProcessingCommand : public rt::Simple<> {
    void run() override { core().proxy<LobbyPicturesProxy>().setPaused(false); }
};

}  // namespace

void bindLobbyPictures(rt::Core& core) {
    core.bind<RebuildLobbyIconListCommand>(NotesLobby::REBUILD_LOBBY_ICONS);
    core.bind<AddTextureToLobbyIconCommand>(NotesLobby::ADD_TEXTURE_TO_LOBBY_ICON);
    core.bind<RemoveCorruptIconCommand>(NotesLobby::REMOVE_CORRUPT_ICON);
    core.bind<PauseLobbyIconProcessingCommand>(NotesLobby::PAUSE_LOBBY_ICON_PROCESSING);
    core.bind<ResumeLobbyIconProcessingCommand>(NotesLobby::RESUME_LOBBY_ICON_PROCESSING);
}

}  // namespace kelo
