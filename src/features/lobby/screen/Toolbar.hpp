#pragma once
#include <functional>

#include "features/bonus/BonusCountdownComponent.hpp"

// The strip along the lobby's lower edge: the timed bonus in its middle, and buttons that lead to other features.

namespace kelo {

// The places of the buttons, from the bonus outwards. The last one takes the place of the logo at the right end.
enum class ToolbarPlace { LEADERBOARD, GET_SOCIAL, TROPHIES, SAVE_PROGRESS };

// A button that leads to a feature. Each feature adds its own where it binds its commands:
//
//     addToolbarButton(core, {.place = ToolbarPlace::TROPHIES,
//                             .icon = TextureId::SB_ICON_TROPHIES,
//                             .tapped = [](rt::Core& core, CompatibleButton&) {
//                                 core.send(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, {});
//                             }});
struct ToolbarButton {
    ToolbarPlace place;
    std::string icon = {}, text = {};  // either an icon or a text
    std::function<void(rt::Core&, CompatibleButton&)> tapped;
    // Whether this player gets the button. It is checked again when there are new metadata.
    std::function<bool(rt::Core&)> isOffered = {};
};
void addToolbarButton(rt::Core& core, ToolbarButton button);

class LobbyBottomToolbar final : public BaseComponent, public Skinned {
public:
    LobbyBottomToolbar(const CompatibleAssetsManager& assets, rt::Size size)
        : BaseComponent(assets), _size(size) {}
    void init() override;
    rt::Rect localBounds() const override { return {0, 0, _size.width, _size.height}; }

    rt::Ref<BonusCountdownComponent> copyBonus() const;          // at the same place, in stage coordinates
    void setButtons(const std::vector<ToolbarButton>& buttons);  // sorted by their places

    rt::Ref<BonusCountdownComponent> bonus;
    rt::Signal<ToolbarPlace, CompatibleButton&> sigTapped;

    ButtonStyle buttonStyle, textButtonStyle;
    int middleY = 0;                  // the middle of everything but the logo
    int buttonGap = 0, bonusGap = 0;  // between two buttons, and between them and the bonus
    int textButtonGap = 0;            // on both sides of the button with a text
    rt::Point logoGap;                // from the lower right corner

private:
    rt::Rect row() const { return {0, 0, _size.width, 2. * middleY}; }
    rt::Ref<CompatibleButton> addButton(const ToolbarButton& button, const ButtonStyle& style);

    const rt::Size _size;
    rt::Ref<Container> _buttons;
};

class LobbyBottomToolbarMediator final : public rt::Mediator {
public:
    static constexpr const char *NAME = "LobbyBottomToolbarMediator", *BONUS_NAME = "LobbyBonusViewMediator";
    explicit LobbyBottomToolbarMediator(rt::Ref<LobbyBottomToolbar> view);
    void onRegister() override;
    void onRemove() override;

private:
    bool mayCollectFirstBonus() const;
    void showHint();
    void offerButtons();
    void tapped(ToolbarPlace place, CompatibleButton& button);

    const rt::Ref<LobbyBottomToolbar> _view;
};

}  // namespace kelo
