#pragma once
#include "runtime/core/Core.hpp"
#include "shell/skin/ComponentSkins.hpp"
#include "shell/widgets/BaseComponent.hpp"

// What shows a tier or plus mode in more than one place. A tier that has no pictures of its own wears those of a missing
// one.

namespace kelo {

TiledSkin plusPanel();  // white, with plus mode's rim

// Plus mode's mark: it blinks red on the last day.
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
    rt::Rect localBounds() const override { return _card->bounds(); }  // the mark doesn't count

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

// Seven marks, of which those are lit for which plus mode still runs.
class PlusModeCounterComponent final : public BaseComponent {
public:
    enum Look { GROWL, LARGE, COIN_CART };
    explicit PlusModeCounterComponent(const CompatibleAssetsManager& assets, Look look = GROWL)
        : BaseComponent(assets), _look(look) {}
    void init() override;

    void setDaysRemaining(int days);  // whole ones
    void lightUp();                   // one after the other

private:
    const Look _look;
    std::vector<rt::Ref<rt::Image>> _marks;
};

// Hangs from the profile bar and bears the player's tier.
class VipTab final : public BaseComponent, public Skinned {
public:
    struct Standing {
        std::string tierName;  // empty: it isn't known yet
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
    rt::Point plusIconOffset;  // of its middle, from the tab's middle and top

private:
    std::optional<Standing> _standing;
    rt::Ref<rt::Node> _background;
    rt::Ref<PlusMark> _mark;
};

// Leads to the store. It asks for a tap in several ways, by turns.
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
BuyButton::Flags buyButtonFlags(const rt::Core& core);  // of this moment

}  // namespace kelo
