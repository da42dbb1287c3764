#pragma once
#include "slots/engine/paytable/Paytable.hpp"

namespace canyonrush {

struct PaytableSkin_canyonrush : slots::PaytableSkin {
    rt::Texture TexturesMask;  // darkens the game behind the pages

    PaytableSkin_canyonrush() { name({{"TexturesMask", &TexturesMask}}); }
};

// The paytable on the web. The buttons that turn the pages are below the page, and stop at the first and the last
// page.
class WebPaytable_canyonrush final : public slots::Paytable {
public:
    using Paytable::Paytable;
    void init() override;

    rt::Signal<> sigOnNextButtonClicked, sigOnPrevButtonClicked;  // sent when the page has been turned

private:
    void layout() override;
    void showPage(int index) override;
};

// Announces that a page was turned.
class PaytableMediator_canyonrush final : public slots::PaytableMediator {
public:
    explicit PaytableMediator_canyonrush(const rt::Ref<WebPaytable_canyonrush>& view)
        : PaytableMediator(view), _view(view) {}

private:
    void onRegister() override;
    void handlePaytableNextPage() override {}  // the view has turned it already
    void handlePaytablePrevPage() override {}
    void tellNextPage();
    void tellPrevPage();

    const rt::Ref<WebPaytable_canyonrush> _view;
};

class MobilePaytable_canyonrush final : public slots::MobilePaytable {
public:
    using MobilePaytable::MobilePaytable;
    void init() override;

private:
    void layout() override;
};

}  // namespace canyonrush
