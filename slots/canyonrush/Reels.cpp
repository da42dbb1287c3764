#include "slots/canyonrush/Reels.hpp"

#include "slots/canyonrush/Configuration.hpp"

namespace canyonrush {

SymbolsLayerMediator_canyonrush::SymbolsLayerMediator_canyonrush(Ref<slots::SymbolsLayer> view)
    : SymbolsLayerMediator(std::move(view)) {
    on(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_SHOWN, &SymbolsLayerMediator_canyonrush::cover);
    on(NotesComponent_canyonrush::BONUS_INTRO_DIALOG_HIDDEN, &SymbolsLayerMediator_canyonrush::uncover);
    on(NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_SHOWN, &SymbolsLayerMediator_canyonrush::cover);
    on(NotesComponent_canyonrush::BONUS_SUMMARY_DIALOG_HIDDEN, &SymbolsLayerMediator_canyonrush::uncover);
}

void SymbolsLayerMediator_canyonrush::onViewClick() {
    if (_dialogs == 0) SymbolsLayerMediator::onViewClick();
}

}  // namespace canyonrush
