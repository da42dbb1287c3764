#include "features/Register.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/comps/CompOverlays.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"

namespace kelo {

namespace {

class ShowCompOverlayCommand : public AbstractOverlayCommand {
public:
    explicit ShowCompOverlayCommand(bool isOfCoins) : _isOfCoins(isOfCoins) {}

private:
    const char* singleOverlay() const override {
        return _isOfCoins ? "ComplimentaryCoinsOverlayMediator" : "ComplimentaryVipOverlayMediator";
    }
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const auto* presents = request.find<ShowCompOverlayVO>();
        if (!presents) return {};
        Ref<ComplimentaryOverlay> view;
        Ref<WithheldCoins> coins;
        if (_isOfCoins) {
            coins = presents->coins;
            view = rt::make<ComplimentaryCoinsOverlay>(assets(), *presents);
        } else
            view = rt::make<ComplimentaryVipOverlay>(assets(), *presents);
        return rt::make<ComplimentaryOverlayMediator>(singleOverlay(), view, coins,
                                                      core().proxy<StartUpProcedureProxy>().hold());
    }
    const bool _isOfCoins;
};

}  // namespace

void registerComps(rt::Core& core) {
    core.bind<ShowCompOverlayCommand>(NotesShowSlotsOverlay::SHOW_COMP_COINS_OVERLAY, true);
    core.bind<ShowCompOverlayCommand>(NotesShowSlotsOverlay::SHOW_COMP_VIP_OVERLAY, false);
}

}  // namespace kelo
