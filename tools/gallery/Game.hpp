#pragma once
#include "gallery/Page.hpp"
#include "slots/engine/reels/SymbolsLayer.hpp"

namespace gallery {

// Shows what the package of a machine contains for the components of its game, drawn with the toolkit that games use.
class Game final : public Page {
public:
    Game(const std::string& machine, std::string_view layout, rt::Size size);
    void init() override;

private:
    using Exhibit = void (Game::*)(Container& card);

    void onClose() override;
    void show();
    void showSymbols(Container& card);
    void showReels(Container& card);
    void showWins(Container& card);
    void showLettering(Container& card);
    void showTexts(Container& card);
    void showButtons(Container& card);
    void showCanvas(Container& card);
    void showFilters(Container& card);
    void showSounds(Container& card);

    template <class Skin>
    rt::Ref<Skin> skinOf(std::string_view component) const;

    rt::Ref<slots::ICompatibleDisplayObjectFactory> _make;
    const rt::Ref<rt::Assets> _files = rt::make<rt::Assets>();
    rt::Ref<slots::IOSAssetsPack> _package;
    rt::Ref<slots::SlotGameLocale> _texts;
    rt::Ref<slots::SlotContext> _context;
    rt::Ref<slots::SlotSoundPlayer> _sounds;
};

}  // namespace gallery
