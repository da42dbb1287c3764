#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/paytable/MobilePageControl.hpp"
#include "slots/engine/skin/Component.hpp"

// What a game pays, as pages of pictures that cover the game while they are open. It lies on top of the game, hidden at
// first, and opens and closes by the notes of its mediator:
//
//     parts.registerComponent<MobilePaytable, MobilePaytable, PaytableSkin>();
//     core.add(rt::make<PaytableMediator>(paytable).as<rt::Mediator>());

namespace slots {

struct PaytableSkin : AbstractSlotComponentSkin {
    Textures TexturesPages;
    ButtonSkin TextureCloseButton{};

    PaytableSkin() { name({{"TexturesPages", &TexturesPages}, {"TextureCloseButton", &TextureCloseButton}}); }
    bool isValidSkin() const override { return !TexturesPages.empty() && TextureCloseButton[rt::Button::up]; }
};

class MobilePaytable : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IPaytable";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    void show() { setVisible(true); }  // on the page that was last seen
    bool close();                      // false: it was not open

    rt::Signal<> sigOnClose;

protected:
    virtual void layout();

    std::vector<Ref<rt::Image>> _pages;
    Ref<rt::Button> _closeButton;

private:
    Ref<MobilePageControl> _mobilePageControl;
};

class PaytableMediator final : public rt::Mediator {
public:
    explicit PaytableMediator(Ref<MobilePaytable> view);
    bool close() { return _paytable->close(); }

private:
    void onRegister() override;
    void handleShowPaytable() { _paytable->show(); }
    void handleClosePaytable() { _paytable->close(); }
    void onPaytableClose();

    const Ref<MobilePaytable> _paytable;
};

}  // namespace slots
