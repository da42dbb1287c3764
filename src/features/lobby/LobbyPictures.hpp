#pragma once
#include <deque>
#include <set>

#include "model/machines/Slots.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

class FileLoad;
struct NxToolsEvent;

// The pictures of the tiles. That of the machine that comes with the app does so too. The servers have one for each of
// the others, and the device cuts the sizes out of it that this layout shows. All of them stay on the device until the
// machine gets another picture.
class LobbyPicturesProxy final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LobbyPicturesProxy";
    void onRegister() override;

    // None: it is on its way, and ADD_TEXTURE_TO_LOBBY_ICON tells when it is there.
    std::optional<PictureSource> get(const Ref<IMobileSlotModel>& slot, LobbySkinStyleSize size);
    PictureSource find(const IMobileSlotModel& slot, LobbySkinStyleSize size) const;  // there or not
    void remove(const IMobileSlotModel& slot);  // a broken one; the next get() asks for it again
    void setPaused(bool paused);                // while a machine starts

    rt::Signal<Ref<IMobileSlotModel>> sigArrived;

private:
    struct Job {
        Ref<IMobileSlotModel> slot;
        rt::Path source;
    };
    void load(const Ref<IMobileSlotModel>& slot, const std::string& address);
    void loaded(const Ref<IMobileSlotModel>& slot, const rt::Path& source);
    void cutNext();
    void cut(NxToolsEvent& event);

    std::set<std::string> _onTheirWay;  // machines whose picture is asked for, until it is cut or has failed
    std::deque<Job> _waiting;
    std::optional<Job> _cutting;
    bool _isPaused = false;
};

// Which parts of a machine's picture become its tiles.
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
