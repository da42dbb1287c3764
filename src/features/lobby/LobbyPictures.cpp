#include "features/lobby/LobbyPictures.hpp"

#include <cctype>

#include "common/logger/Log.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/machines/SlotStatus.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/file/File.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/skin/Skinnable.hpp"

namespace kelo {

namespace {

std::string iconAddress(const IMobileSlotModel& slot) {
    constexpr int OF_PHONES = 75, OF_TABLETS = 50;  // percent
    return slot.metaDataObject->getIconURL(phoneOrTablet(OF_PHONES, OF_TABLETS));
}

// The name for the files of this picture: the part of its address between the last slash and ".png", and a mark of the
// whole address, because the pictures of two campaigns may both be called "lobby.png".
std::string nameOf(std::string_view address) {
    constexpr std::size_t LONGEST = 60, MARK = 8;
    std::string name(address.substr(address.rfind('/') + 1));
    name = name.substr(0, std::min(name.find(".png"), LONGEST));
    for (char& letter : name)
        if (!std::isalnum(static_cast<unsigned char>(letter)) && letter != '-') letter = '_';
    return name + "-" + rt::hex(rt::digestOf<rt::Md5>(rt::asBytes(address))).substr(0, MARK);
}

constexpr const char* SUFFIXES[] = {"1x1", "1x2", "2x2"};  // by the size of the tile

rt::Path cutFile(const rt::Path& folder, std::string_view address, LobbySkinStyleSize size) {
    return folder / (nameOf(address) + SUFFIXES[int(size)] + ".png");
}

std::string addressOf(const IControlMessage& message) {
    return message.getImageUrl(MessageImageSize::HALF_SIZE);
}

}  // namespace

PictureSource LobbyPicturesProxy::find(const IMobileSlotModel& slot, LobbySkinStyleSize size) const {
    const std::string carried =
        "sloticons/icon_" + slot.id() + (size == LobbySkinStyleSize::SQUARE ? "" : SUFFIXES[int(size)]);
    const auto& core = *this->core().proxy<MobileAssetsManagerProxy>().assetManager->assetPack;
    if (rt::Texture picture = core.texture(carried)) return picture;
    return cutFile(slot.lobbyIconFolder(), iconAddress(slot), size);
}

void LobbyPicturesProxy::onRegister() {
    core().proxy<ToolsExtProxy>().tools->events.add(NxToolsEvent::TYPE_PROCESS_LOBBY_IMAGES, this,
                                                    &LobbyPicturesProxy::cut);
}

// Removes the machine's folder before a new picture is loaded, and with it those that the machine had before.
std::optional<PictureSource> LobbyPicturesProxy::get(const Ref<IMobileSlotModel>& slot,
                                                     LobbySkinStyleSize size) {
    const PictureSource picture = find(*slot, size);
    const auto* file = std::get_if<rt::Path>(&picture);
    if (!file) return picture;
    const std::string address = iconAddress(*slot);
    const rt::Path folder = slot->lobbyIconFolder();
    Job job{.source = folder / (nameOf(address) + ".png"), .cuts = {}, .arrived = [this, slot] {
                send(NotesLobby::ADD_TEXTURE_TO_LOBBY_ICON, slot);
                sigArrived.dispatch(slot);
            }};
    if (_onTheirWay.contains(job.source)) return {};
    if (rt::file::exists(*file)) return picture;
    if (address.empty()) return {};

    const LobbyFileUtils areas;
    for (auto [size, area] : {std::pair{LobbySkinStyleSize::QUAD, areas.icon_2x2},
                              {LobbySkinStyleSize::TOWER, areas.icon_1x2},
                              {LobbySkinStyleSize::SQUARE, areas.icon_1x1}})
        if (area.width > 0)
            job.cuts.push_back({area, areas.cornerRadius, cutFile(folder, address, size).text()});
    _onTheirWay.insert(job.source);
    auto remove = [folder] { return rt::file::exists(folder) ? rt::file::removeTree(folder) : std::nullopt; };
    rt::loop().work(rt::Worker::files, this, remove, [=, this](const rt::file::Failure& failure) {
        if (failure)
            logger<LobbyPicturesProxy>().error("Failed to delete lobby icons folder: " + folder.text());
        load(address, job);
    });
    return {};
}

std::optional<PictureSource> LobbyPicturesProxy::get(const IControlMessage& message) {
    const std::string address = addressOf(message);
    const rt::Path picture = fileOf(message), source = messageFolder() / (nameOf(address) + ".png");
    if (address.empty() || _onTheirWay.contains(source)) return {};
    if (rt::file::exists(picture)) return picture;
    const LobbyFileUtils areas;
    const auto& [x, y] = areas.motdOffset;
    const auto& tower = areas.icon_1x2;
    _onTheirWay.insert(source);
    load(address, {.source = source,
                   .cuts = {{{x, y, tower.width, tower.height}, areas.cornerRadius, picture.text()}},
                   .arrived = [this, picture, id = message.getHash()] {
                       const auto tile = core().proxy<LobbyIconsProxy>().getLobbyModelById(id);
                       if (!tile) return;
                       tile->picture = picture;
                       send(NotesLobby::REDRAW_LOBBY_ICON, tile);
                   }});
    return {};
}

void LobbyPicturesProxy::load(const std::string& address, const Job& job) {
    auto load = core().proxy<CacheableLoadManagerProxy>().load(MobileAssetURLResolver::completed(address),
                                                               job.source);
    load->sigComplete.once(this, [=, this] {
        _waiting.push_back(job);
        cutNext();
    });
    load->sigFailed.once(this, [=, this] { _onTheirWay.erase(job.source); });
}

void LobbyPicturesProxy::cutNext() {
    if (_isPaused || _cutting || _waiting.empty()) return;
    _cutting = std::move(_waiting.front());
    _waiting.pop_front();
    core().proxy<ToolsExtProxy>().tools->processLobbyImages(_cutting->source.text(), _cutting->cuts, true);
}

void LobbyPicturesProxy::cut(NxToolsEvent& event) {
    if (!_cutting) return;
    const Job job = *std::exchange(_cutting, std::nullopt);
    _onTheirWay.erase(job.source);
    if (event.subtype == NxToolsEvent::SUBTYPE_SUCCESS)
        job.arrived();
    else
        logger<LobbyPicturesProxy>().error("Failed to process lobby icon: " + job.source.text() + ", " +
                                           event.extraparam.printed());
    cutNext();
}

void LobbyPicturesProxy::remove(const ILobbyItemModel& tile) {
    const auto* file = tile.picture ? std::get_if<rt::Path>(&*tile.picture) : nullptr;
    if (file) rt::file::remove(*file);
}

void LobbyPicturesProxy::removeOtherMessages(const List<ILobbyItemModel>& current) {
    std::set<rt::Path> valid;
    for (const auto& tile : current) valid.insert(fileOf(*tile.as<MotdLobbyItemModel>()->message));
    auto clean = [folder = messageFolder(), valid] {
        for (const rt::Path& file : rt::file::list(folder))
            if (file.text().ends_with("1x2.png") && !valid.contains(file)) rt::file::remove(file);
        return true;
    };
    rt::loop().work(rt::Worker::files, this, clean, [] {});
}

rt::Path LobbyPicturesProxy::messageFolder() const {
    return storageDirectory() / "motdIcons";
}

rt::Path LobbyPicturesProxy::fileOf(const IControlMessage& message) const {
    return cutFile(messageFolder(), addressOf(message), LobbySkinStyleSize::TOWER);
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
    auto& pictures = core.proxy<LobbyPicturesProxy>();
    List<ILobbyItemModel> tiles;
    auto add = [&](const MOTDProxy::Messages& active) {
        for (const auto& message : active) {
            tiles.push_back(rt::make<MotdLobbyItemModel>(message));
            tiles.back()->picture = pictures.get(*message);
        }
    };
    add(messages.getActiveMessages(PLACE));
    if (!core.proxy<MetaDataProxy>().hasFlag(FlagTypes::FINANCIAL_MOTD_SUPPRESSED))
        add(messages.getActiveFinancialMessages(PLACE));
    // At the start there are none, because they aren't loaded yet.
    if (!tiles.empty()) pictures.removeOtherMessages(tiles);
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

class RemoveCorruptIconCommand : public rt::Simple<Ref<ILobbyItemModel>> {
    void run(Ref<ILobbyItemModel> tile) override {
        core().proxy<LobbyPicturesProxy>().remove(*tile);
        tile->picture.reset();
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
