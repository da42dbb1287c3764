#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/paytable/MobilePageControl.hpp"
#include "slots/engine/skin/Component.hpp"

// What a game pays, as pages of pictures that cover the game while they are open. It lies on top of the game, hidden at
// first, and opens and closes by the notes of its mediator:
//
//     parts.registerComponent<MobilePaytable, MobilePaytable, PaytableSkin>();
//     core.add(rt::make<PaytableMediator>(paytable));

namespace slots {

struct PaytableSkin : AbstractSlotComponentSkin {
    Textures TexturesPages;
    ButtonSkin TextureCloseButton{};
    ButtonSkin TexturePrevPageButton{}, TextureNextPageButton{};  // where fingers don't turn the pages

    PaytableSkin() {
        name({{"TexturesPages", &TexturesPages},
              {"TextureCloseButton", &TextureCloseButton},
              {"TexturePrevPageButton", &TexturePrevPageButton},
              {"TextureNextPageButton", &TextureNextPageButton}});
    }
    bool isValidSkin() const override { return !TexturesPages.empty() && TextureCloseButton[rt::Button::up]; }
};

class AbstractPaytable : public AbstractSlotComponent {
public:
    static constexpr std::string_view NAME = "IPaytable";

    using AbstractSlotComponent::AbstractSlotComponent;
    void init() override;

    virtual void show() { setVisible(true); }
    virtual bool close();  // false: it was not open
    virtual void goNextPage() = 0;
    virtual void goPrevPage() = 0;
    virtual void resetPages() = 0;  // to the first

    rt::Signal<> sigOnClose;

protected:
    const PaytableSkin& skin() const { return componentSkin<PaytableSkin>(); }
    rt::Rect game() const { return {0, 0, slotContext.gameBounds.width, slotContext.gameBounds.height}; }
    void addCloseButton();
    virtual void layout();

    Ref<rt::Button> _closeButton;
};

// One page at a time, in a circle, with buttons to turn them. It opens on the first.
class Paytable : public AbstractPaytable {
public:
    using AbstractPaytable::AbstractPaytable;
    void init() override;

    void show() override;
    void goNextPage() override { showPage(_currentIndex + 1); }
    void goPrevPage() override { showPage(_currentIndex - 1); }
    void resetPages() override { showPage(0); }

protected:
    void layout() override;
    virtual void showPage(int index);

    int _currentIndex = 0;
    Ref<rt::Image> _image;
    Ref<rt::Button> _prevButton, _nextButton;  // none without a picture
};

// All pages side by side, turned by swipes. It opens on the page that was last seen.
class MobilePaytable : public AbstractPaytable {
public:
    using AbstractPaytable::AbstractPaytable;
    void init() override;

    bool close() override;
    void goNextPage() override { _mobilePageControl->turn(1); }
    void goPrevPage() override { _mobilePageControl->turn(-1); }
    void resetPages() override { _mobilePageControl->resetPages(); }

protected:
    std::vector<Ref<rt::Image>> _pages;

private:
    Ref<MobilePageControl> _mobilePageControl;
};

class PaytableMediator : public rt::Mediator {
public:
    explicit PaytableMediator(Ref<AbstractPaytable> view);
    bool isOpen() const { return _paytable->visible(); }

protected:
    void onRegister() override;
    virtual void handlePaytableNextPage() { _paytable->goNextPage(); }
    virtual void handlePaytablePrevPage() { _paytable->goPrevPage(); }

private:
    void handleShowPaytable() { _paytable->show(); }
    void handleClosePaytable() { _paytable->close(); }
    void onPaytableClose();

    const Ref<AbstractPaytable> _paytable;
};

}  // namespace slots
