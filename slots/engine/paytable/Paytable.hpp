#pragma once
#include "runtime/core/Core.hpp"
#include "slots/engine/paytable/MobilePageControl.hpp"
#include "slots/engine/skin/Component.hpp"

// Pages of pictures that explain what a game pays. The paytable is added on top of the game, hidden at first. Its
// mediator opens and closes it on notifications:
//
//     parts.registerComponent<MobilePaytable, MobilePaytable, PaytableSkin>();
//     core.add(rt::make<PaytableMediator>(paytable));

namespace slots {

struct PaytableSkin : AbstractSlotComponentSkin {
    Textures TexturesPages;
    ButtonSkin TextureCloseButton{};
    ButtonSkin TexturePrevPageButton{}, TextureNextPageButton{};  // not needed by MobilePaytable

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
    virtual bool close();  // returns false if it was not open
    virtual void goNextPage() = 0;
    virtual void goPrevPage() = 0;
    virtual void resetPages() = 0;  // to the first page

    rt::Signal<> sigOnClose;

protected:
    const PaytableSkin& skin() const { return componentSkin<PaytableSkin>(); }
    rt::Rect game() const { return {0, 0, slotContext.gameBounds.width, slotContext.gameBounds.height}; }
    void addCloseButton();
    virtual void layout();

    Ref<rt::Button> _closeButton;
};

// Shows one page at a time, with buttons to turn them. The first page follows the last. It always opens on the first
// page.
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
    Ref<rt::Button> _prevButton, _nextButton;  // null if the skin has no picture for it
};

// Has all pages side by side, and swipes turn them. It opens on the page that was last seen.
class MobilePaytable : public AbstractPaytable {
public:
    using AbstractPaytable::AbstractPaytable;
    void init() override;

    bool close() override;
    void goNextPage() override { _mobilePageControl->turn(1); }
    void goPrevPage() override { _mobilePageControl->turn(-1); }
    void resetPages() override { _mobilePageControl->resetPages(); }

protected:
    void putCloseButtonOnPage();  // into its corner, instead of the game's

    Ref<rt::Container> _strip;  // moves with the pages; for what a game adds to them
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
    void handleShowPaytable();
    void handleClosePaytable() { _paytable->close(); }
    void onPaytableClose();

    const Ref<AbstractPaytable> _paytable;
    Ref<rt::Object> _newsHold;  // the lobby's news don't cover it
};

}  // namespace slots
