#pragma once
#include <deque>
#include <set>

#include "model/machines/Slots.hpp"
#include "model/offers/MOTD.hpp"
#include "services/native/ToolsInterface.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

class ILobbyItemModel;

// The pictures of the tiles. A machine that comes with the app brings its pictures along. For each of the others, and
// for each message, the servers have one picture, and the device cuts the sizes out of it that this layout shows. The
// cut pictures stay on the device until the machine gets another picture or the message is over.
class LobbyPicturesProxy final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LobbyPicturesProxy";
    void onRegister() override;

    // Unset while the picture is being loaded. ADD_TEXTURE_TO_LOBBY_ICON tells when it is there.
    std::optional<PictureSource> get(const Ref<IMobileSlotModel>& slot, LobbySkinStyleSize size);
    // The same for a message. REDRAW_LOBBY_ICON tells when its picture is there.
    std::optional<PictureSource> get(const IControlMessage& message);
    // Tells where the picture is, or where it will be once it is loaded.
    PictureSource find(const IMobileSlotModel& slot, LobbySkinStyleSize size) const;
    void remove(const ILobbyItemModel& tile);  // for damaged pictures; the next get() loads them again
    void removeOtherMessages(const List<ILobbyItemModel>& current);
    void setPaused(bool paused);  // no pictures are cut while a machine starts

    rt::Signal<Ref<IMobileSlotModel>> sigArrived;

private:
    struct Job {
        rt::Path source;  // the whole picture, which is deleted when it has been cut
        std::vector<ProcessImageProperties> cuts;
        std::function<void()> arrived;
    };
    void load(const std::string& address, const Job& job);
    void cutNext();
    void cut(NxToolsEvent& event);
    rt::Path messageFolder() const;
    rt::Path fileOf(const IControlMessage& message) const;

    std::set<rt::Path> _onTheirWay;  // the sources that are being loaded or cut
    std::deque<Job> _waiting;
    std::optional<Job> _cutting;
    bool _isPaused = false;
};

// The areas that are cut out of a machine's picture, one for each size of a tile.
struct LobbyFileUtils final : Skinned {
    LobbyFileUtils();

    int cornerRadius = 0;
    rt::Rect icon_1x1, icon_1x2, icon_2x2;
    rt::Point motdOffset;
};

// Builds all tiles anew, and asks for the pictures that are missing.
class RebuildLobbyIconListCommand : public rt::Simple<> {
    void run() override;
};

void bindLobbyPictures(rt::Core& core);

}  // namespace kelo
