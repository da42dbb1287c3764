#pragma once
#include "slots/engine/paytable/Paytable.hpp"

namespace canyonrush {

struct PaytableSkin_canyonrush : slots::PaytableSkin {
    rt::Texture TexturesMask;  // darkens the game some more

    PaytableSkin_canyonrush() { name({{"TexturesMask", &TexturesMask}}); }
};

// On the web: with buttons, below the page, that end at the first and the last one.
class WebPaytable_canyonrush final : public slots::Paytable {
public:
    using Paytable::Paytable;
    void init() override;

    rt::Signal<> sigOnNextButtonClicked, sigOnPrevButtonClicked;  // the page is turned

private:
    void layout() override;
    void showPage(int index) override;
};

// Tells of turned pages.
class PaytableMediator_canyonrush final : public slots::PaytableMediator {
public:
    explicit PaytableMediator_canyonrush(const rt::Ref<WebPaytable_canyonrush>& view)
        : PaytableMediator(view), _view(view) {}

private:
    void onRegister() override;
    void handlePaytableNextPage() override {}  // it has been turned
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
