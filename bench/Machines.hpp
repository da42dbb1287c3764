/*
 * Builds a lobby list filled with machines and leaves its loop, window and stage open for a
 * benchmark to drive. The constructor does the whole setup and runs the loop itself until the skin
 * has loaded, so the list is filled when it returns. The pictures are written as files into the
 * cache folder, and the items only carry their paths.
 */
#pragma once
#include "common/utils/Numbers.hpp"
#include "desktop/DesktopWindow.hpp"
#include "desktop/PictureCutter.hpp"
#include "features/lobby/screen/LobbyList.hpp"
#include "kit/Skin.hpp"
#include "model/machines/LoadManager.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/display/Stage.hpp"
#include "shell/widgets/Pictures.hpp"

namespace bench {

using namespace rt;

// The lobby's list on a phone, full of machines. `pictures` says how many different pictures they share.
class Machines {
public:
    static constexpr Size STAGE{1136, 640};

    // The parameter `window` hides the member, which is why the stage is made from this->window.
    Machines(Size window, int count, int pictures)
        : window(make<DesktopWindow>(DesktopWindow::Look{"", window, true})),
          stage(make<Stage>(*this->window)) {
        kit::wearSkin(kelo::DeviceLayout::PHONE);
        kit::readTexts();
        _core.add(make<kelo::CacheableLoadManagerProxy>());
        _core.add(make<kelo::Pictures>());
        _fonts.load(kit::package() / "fonts");
        auto pack = make<Assets>();
        pack->enqueue(kit::package() / "skin" / "phone" / "x1.0" / "core");
        pack->load(stage.get(), [this](double part) {
            if (part == 1) loop.quit();
        });
        // Blocks until the callback above sees part 1 and quits the loop. The assets manager and
        // the list below need the loaded pack.
        loop.run();
        assets = make<kelo::CompatibleAssetsManager>(pack, true);
        // Fits the stage to the window by width alone: a window 568 wide gives a scale of 0.5.
        stage->root().setScale(window.width / STAGE.width);
        list = stage->root().add(make<kelo::LobbyList>(*assets, Size{STAGE.width, 425}, false));
        stage->start();
        fill(count, pictures);
    }
    ~Machines() {
        Core::remove("bench");
        stage->close();
    }

    // Declared first, so it is built before the window and the stage and destroyed after them.
    Loop loop;
    Ref<DesktopWindow> window;
    Ref<Stage> stage;
    Ref<kelo::LobbyList> list;
    Ref<kelo::CompatibleAssetsManager> assets;

private:
    void fill(int count, int pictures) {
        const kelo::LobbyFileUtils areas;
        const Path source = kit::package().parent() / "static" / "icons" / "frostfox_75.png";
        // One icon is cut and encoded once. All the files get the same bytes and differ only in
        // name.
        const Bytes picture = encodePicture(
            cut(decodePicture(*file::read(source)), {areas.icon_1x1, double(areas.cornerRadius), 1, {}}));
        List<kelo::SlotLobbyItemModel> items;
        constexpr const char* FLAGS[] = {"isnew", "featured", "doublexp", "", "highlimit"};
        for (int i = 0; i < count; ++i) {
            auto skin = make<kelo::LobbyMetaDataSlotSkin>("machine" + std::to_string(i));
            skin->addFlag(FLAGS[i % std::size(FLAGS)]);
            skin->addStyle("header_text", "");
            auto item = make<kelo::SlotLobbyItemModel>(make<kelo::AndroidSlotModel>(skin, nullptr),
                                                       kelo::LobbySkinStyleSize::SQUARE,
                                                       kelo::SlotLobbyItemModel::Marks{.isNew = i % 5 == 0});
            // Machines share files in rotation: with 3 pictures, machine 4 uses 1.png. `pictures`
            // must not be 0 if there are machines.
            item->picture = _folders.cache / (std::to_string(i % pictures) + ".png");
            // The first `pictures` machines cover every name once, so each file is written once
            // and exists before the list gets the items.
            if (i < pictures) file::write(std::get<Path>(*item->picture), picture);
            items.push_back(item);
        }
        list->setLobbyIcons(items, {});
    }

    Folders _folders = Folders::ofUser(kit::package(), "bench");
    Fonts _fonts;
    Core& _core = Core::get("bench");
};

}  // namespace bench
