#pragma once
#include "runtime/core/Core.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

// Widgets for tiers and plus mode that several screens use. A tier without pictures gets those of a missing one.

namespace kelo {

TiledSkin plusPanel();  // a white panel with plus mode's rim

// The mark of plus mode, which blinks red on the last day.
class PlusMark final : public BaseComponent {
public:
    PlusMark(const CompatibleAssetsManager& assets, std::string id, bool isLastDay)
        : BaseComponent(assets), _id(std::move(id)), _isLastDay(isLastDay) {}
    void init() override;
    void bounce();

private:
    const std::string _id;
    const bool _isLastDay;
};

// The card of a tier.
class VipTierIcon final : public BaseComponent {
public:
    enum Size { TINY, SMALL, MEDIUM, WIDE, LARGE };

    VipTierIcon(const CompatibleAssetsManager& assets, std::string tierName, Size size, bool hasPlus = false,
                bool isLastDay = false)
        : BaseComponent(assets),
          _tierName(std::move(tierName)),
          _size(size),
          _hasPlus(hasPlus),
          _isLastDay(isLastDay) {}
    void init() override;
    rt::Rect localBounds() const override { return _card->bounds(); }  // without the plus mark

private:
    const std::string _tierName;
    const Size _size;
    const bool _hasPlus, _isLastDay;
    rt::Ref<rt::Image> _card;
};

class VipLogo final : public BaseComponent {
public:
    VipLogo(const CompatibleAssetsManager& assets, std::string tierName)
        : BaseComponent(assets), _tierName(std::move(tierName)) {}
    void init() override;

private:
    const std::string _tierName;
};

// Seven marks for the days of plus mode. Those of the remaining days are lit.
class PlusModeCounterComponent final : public BaseComponent {
public:
    enum Look { GROWL, LARGE, COIN_CART };
    explicit PlusModeCounterComponent(const CompatibleAssetsManager& assets, Look look = GROWL)
        : BaseComponent(assets), _look(look) {}
    void init() override;

    void setDaysRemaining(int days);  // whole days
    void lightUp();                   // fades the lit marks in, one after the other

private:
    const Look _look;
    std::vector<rt::Ref<rt::Image>> _marks;
};

// The tab that hangs from the profile bar and shows the player's tier.
class VipTab final : public BaseComponent, public Skinned {
public:
    struct Standing {
        std::string tierName;  // empty while it isn't known
        bool hasPlus = false, isLastDay = false;
        bool operator==(const Standing&) const = default;
    };
    explicit VipTab(const CompatibleAssetsManager& assets) : BaseComponent(assets) {}
    void init() override;
    rt::Rect localBounds() const override { return _background->bounds(); }

    void show(const Standing& standing);
    void bounceIcon();

    rt::Signal<> sigTapTab, sigTapPlus;

    int tierOffsetY = 0;
    rt::Point plusIconOffset;  // from the middle of the tab's top edge to the icon's middle

private:
    std::optional<Standing> _standing;
    rt::Ref<rt::Node> _background;
    rt::Ref<PlusMark> _mark;
};

// The button that leads to the store. If there are several reasons to tap it, its label alternates between them.
class BuyButton final : public BaseComponent {
public:
    BuyButton(const CompatibleAssetsManager& assets, ButtonStyle normal, ButtonStyle plus)
        : BaseComponent(assets), _normalStyle(std::move(normal)), _plusStyle(std::move(plus)) {}
    void init() override;

    struct Flags {
        bool isPlusOffered = false, isPlusActive = false, hasBonus = false;
    };
    void updateFlags(const Flags& flags);

    rt::Signal<> sigClick;

private:
    enum class Mode { BUY_COINS_MODE, FREE_COINS_MODE, PLUS_MODE };
    void showNext();
    void show(Mode mode);

    const ButtonStyle _normalStyle, _plusStyle;
    rt::Ref<CompatibleButton> _normal, _plus;
    std::vector<Mode> _modes{Mode::BUY_COINS_MODE};
    std::size_t _turn = 0;
    Mode _shown = Mode::BUY_COINS_MODE;
};
BuyButton::Flags buyButtonFlags(const rt::Core& core);  // from the app's current state

}  // namespace kelo
