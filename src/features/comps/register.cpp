#include "features/comps/Register.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/comps/CompOverlays.hpp"
#include "shell/app/StartupItems.hpp"
#include "shell/overlay/OverlayCommands.hpp"

namespace kelo {

namespace {

template <class View>
class ShowCompOverlayCommand : public AbstractOverlayCommand {
    static constexpr bool IS_COINS = std::is_same_v<View, ComplimentaryCoinsOverlay>;
    static constexpr const char* NAME =
        IS_COINS ? "ComplimentaryCoinsOverlayMediator" : "ComplimentaryVipOverlayMediator";

    const char* singleOverlay() const override { return NAME; }
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const auto* presents = request.find<ShowCompOverlayVO>();
        if (!presents) return {};
        Ref<WithheldCoins> coins;
        if (IS_COINS) coins = core().template proxy<BalanceProxy>().takeBack(presents->total);
        return rt::make<ComplimentaryOverlayMediator>(NAME, rt::make<View>(assets(), *presents), coins,
                                                      core().template proxy<StartUpProcedureProxy>().hold());
    }
};

}  // namespace

void registerComps(rt::Core& core) {
    core.bind<ShowCompOverlayCommand<ComplimentaryCoinsOverlay>>(
        NotesShowSlotsOverlay::SHOW_COMP_COINS_OVERLAY);
    core.bind<ShowCompOverlayCommand<ComplimentaryVipOverlay>>(NotesShowSlotsOverlay::SHOW_COMP_VIP_OVERLAY);
}

}  // namespace kelo
