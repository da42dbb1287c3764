/*
 * Loads the package of one machine and lays out its contents on cards. The constructor only queues
 * the archive; init() loads it, and once that is complete show() opens the package, registers its
 * fonts, prepares texts and sounds, and then calls one function for each card. Those functions get
 * their pictures by having the package fill a skin, and turn them into nodes through the factory
 * _make. show() finally exchanges that factory and draws two of the cards again, for comparison.
 * onClose() gives the fonts back.
 */
#include "gallery/Game.hpp"

#include "kit/Skin.hpp"
#include "runtime/display/Effect.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/file/Archive.hpp"
#include "slots/toolkit/Filters.hpp"

namespace gallery {

using namespace rt;
using namespace slots;

namespace {

// The skins here tie names of elements in the package to their own fields: name() gets the
// addresses, and fill() later writes through them. They point into the object itself, which is why
// skinOf() fills the one it made and passes on a Ref to it rather than a copy.
struct SymbolsSkin : AbstractSlotComponentSkin {
    Textures sharp, blurred;
    SymbolsSkin() { name({{"symbolTextures", &sharp}, {"blurredSymbolTextures", &blurred}}); }
};

// The way of rolling is a template parameter because registerComponent() is given the skin as a
// type, which leaves no place for a constructor argument.
template <SymbolsLayerSkin::Rolling ROLLING>
struct ReelsSkin : SymbolsLayerSkin {
    ReelsSkin() {
        rolling = ROLLING;
        reelAnimationBlurY = 8;
        // As many columns as there are reels in the result that showReels() hands over; change
        // them together.
        numberColumns = 2;
        columnGap = 6;
        rollingSpeed = 800;
    }
};

struct WinsSkin : AbstractSlotComponentSkin {
    Textures meters, squares, indicators;
    // A list of frames for each symbol. A list may be empty, and showWins() then leaves no gap for
    // it.
    std::vector<Textures> animations;  // by symbol
    WinsSkin() {
        name({{"TexturesWinAmountMeterBg", &meters},
              {"TexturesWinningSquare", &squares},
              {"TexturesLineNumberIndicator", &indicators},
              {"symbolAnimationsTextures", &animations}});
    }
};

struct LetteringSkin : AbstractSlotComponentSkin {
    // showLettering() picks words by their index, at present 7, 0, 2 and 4, so a change to the
    // order below has to be made there too.
    Texture words[8];
    LetteringSkin() {
        name({{"TextureFontBigWin", &words[0]},
              {"TextureFontFiveOfAKind", &words[1]},
              {"TextureFontFreeSpins", &words[2]},
              {"TextureFontRetrigger", &words[3]},
              {"TextureFontWildMatch", &words[4]},
              {"TextureFontBonus", &words[5]},
              {"TextureFontScatter", &words[6]},
              {"TextureLogoImage", &words[7]}});
    }
};

struct ButtonsSkin : AbstractSlotComponentSkin {
    Texture background, coins, counter;
    Textures wells;
    // The looks start out empty, so that showButtons() can tell by the up picture whether the
    // package has supplied one.
    ButtonSkin spin{}, paytable{}, plus{}, minus{}, autoSpin{}, most{}, least{}, freeSpin{}, autoFreeSpin{};
    ButtonsSkin() {
        name({{"TextureBackground", &background},
              {"TextureWagerSizebackground", &coins},
              {"TextureFreeSpinCounterBg", &counter},
              {"TextureDynamicTextfieldsBackground", &wells},
              {"ButtonSkinSpinButton", &spin},
              {"ButtonSkinPaytableButton", &paytable},
              {"ButtonSkinPlusCoinsButton", &plus},
              {"ButtonSkinMinusCoinsButton", &minus},
              {"ButtonSkinAutoSpinButton", &autoSpin},
              {"ButtonSkinBetMaxButton", &most},
              {"ButtonSkinBetMinButton", &least},
              {"ButtonSkinFreeSpinButton", &freeSpin},
              {"ButtonSkinAutoFreeSpinButton", &autoFreeSpin}});
    }
};

constexpr double SMALL = 0.4;  // of the game's own size

}  // namespace

Game::Game(const std::string& machine, std::string_view layout, Size size)
    : Page("Game", size), _make(displayObjectFactoryOf(GameRenderingType::GFX_RENDERING)) {
    // For the machine canyonrush, this is slots/canyonrush/ next to the kit's package, and in it
    // the archive named after the layout.
    const Path file = kit::package().parent() / "slots" / machine / (std::string(layout) + ".zip");
    _files->enqueue(std::make_shared<Archive>(file));
}

void Game::init() {
    _files->load(this, [this](double part) {
        // The callback also comes with parts below 1, while the archive is still on its way. The
        // page has no cards until show() runs, which must happen just once.
        if (part == 1) show();
    });
}

// A closed object may live on for a moment, but the package's fonts must be removed now.
void Game::onClose() {
    // There is no package yet if the page is closed before loading has finished.
    if (_package) _package->close();
    Page::onClose();
}

void Game::show() {
    static constexpr struct {
        const char* title;
        Exhibit show;
    } EXHIBITS[] = {
        {"Symbols", &Game::showSymbols},     {"Reels", &Game::showReels},     {"Wins", &Game::showWins},
        {"Lettering", &Game::showLettering}, {"Texts", &Game::showTexts},     {"Buttons", &Game::showButtons},
        {"Canvas", &Game::showCanvas},       {"Filters", &Game::showFilters}, {"Sounds", &Game::showSounds},
    };
    // The order counts from here on: texts and sounds are read from the package, the fonts must be
    // known before showTexts() uses them, and the cards need all of these.
    _package = make<IOSAssetsPack>(_files);
    _package->registerFonts();
    _texts = make<SlotGameLocale>(_package->translationXML());
    _sounds = make<SlotSoundPlayer>(_package->getSounds());
    for (auto [title, show] : EXHIBITS) (this->*show)(addCard(title));
    // Only nodes that are made from now on come from this factory; the cards above keep theirs.
    // The two functions below run a second time, so they must not depend on being called once.
    _make = displayObjectFactoryOf(GameRenderingType::CPU_RENDERING);
    showTexts(addCard("Texts without GPU"));
    showCanvas(addCard("Canvas without GPU"));
}

// Makes and fills a new skin at each call, so callers that need several of its pictures keep the
// result. The component is the name under which the package lists the elements, and it has to suit
// the names that the Skin type declares.
template <class Skin>
Ref<Skin> Game::skinOf(std::string_view component) const {
    auto skin = make<Skin>();
    _package->fill(*skin, component);
    return skin;
}

void Game::showSymbols(Container& card) {
    const auto skin = skinOf<SymbolsSkin>("ISymbolsLayer");
    for (std::size_t i = 0; i < skin->sharp.size(); ++i) {
        // The first eight cells show sharp pictures and the later ones blurred, still by the same
        // index, so the blurred list must reach as far as the sharp one. Cell 9 is in column 1 of
        // row 2, at {64, 115}.
        const Texture& texture = (i < 8 ? skin->sharp : skin->blurred)[i];
        card.add(placed(_make->getInstanceOfImage(texture),
                        {6 + 58. * double(i % 4), 3 + 56. * double(i / 4)}))
            ->setScale(SMALL);
    }
}

// Two sets of reels that spin until they are tapped. The first consists of the symbols' pictures; the second is a
// single picture that is drawn again in each frame.
void Game::showReels(Container& card) {
    using enum SymbolsLayerSkin::Rolling;
    auto launch = make<kelo::SlotLaunch>();
    launch->layout = SlotConfigConstants::PHONE;
    // Kept in the object because the factory for the components is given the context itself, not a
    // Ref to it.
    _context = make<SlotContext>(*launch);
    // The ID of a symbol is its index as text, so "2" stands for the third picture. The result
    // below uses the IDs "0" to "2" and needs at least three pictures.
    for (std::size_t i = 0; i < skinOf<SymbolsSkin>("ISymbolsLayer")->sharp.size(); ++i)
        _context->symbolIDs.push_back(std::to_string(i));
    _context->visibleSymbolsPerReel = 3;
    auto parts = make<ViewComponentFactory>(_make, _package, *_context);
    auto result = make<SpinResponseVO>();
    // Both reels stop with the symbols 0, 1 and 2 from row 0 to row 2, which fills the three
    // visible rows set above.
    for (int reel : {0, 1}) result->reels.push_back({{{reel, 0, "0"}, {reel, 1, "1"}, {reel, 2, "2"}}});

    auto addReels = [&](double x) {
        auto reels = card.add(placed(parts->getComponentInstanceOf<SymbolsLayer>(), {x, 6}));
        reels->setScale(SMALL);
        // The handler is stored in the reels' own signal, so it holds them by a bare pointer; a
        // Ref would make them keep themselves alive. The result is shared by both sets and held by
        // a Ref, since it would otherwise end with this function.
        reels->sigClick.add(this, [reels = reels.get(), result] { reels->onUpdateResult(*result); });
        reels->playReelAnimation();
    };
    // Each set is created from the skin registered at that moment, so the calls must alternate:
    // with both registrations first, the two sets would have the same skin.
    parts->registerComponent<SymbolsLayer, SymbolsLayer, ReelsSkin<symbols>>();
    addReels(6);
    parts->registerComponent<SymbolsLayer, SymbolsLayer, ReelsSkin<canvas>>();
    addReels(_card.width / 2 + 4);
}

void Game::showWins(Container& card) {
    const auto skin = skinOf<WinsSkin>("IWinningSymbolsLayer");
    double x = 4, y = 3;
    for (const Textures& frames : skin->animations) {
        if (frames.empty()) continue;
        auto clip = card.add(placed(_make->getInstanceOfMovieClip(frames, 18), {x, y}));
        // Unlike the clips in Gallery.cpp, those of the toolkit are told to loop and to play.
        clip->setScale(SMALL);
        clip->setLoop(true);
        clip->play();
        // Three clips fit in a row: x goes 4, 80, 156 and then back to 4, which also starts the
        // next row.
        x = x < 120 ? x + 76 : 4;
        if (x == 4) y += 70;
    }
}

void Game::showLettering(Container& card) {
    if (!_package->manifest.skinElements.contains("ITextWin")) return;  // few games have lettering
    const auto skin = skinOf<LetteringSkin>("ITextWin");
    double y = 4;
    for (const Texture& word : {skin->words[7], skin->words[0], skin->words[2], skin->words[4]}) {
        card.add(placed(_make->getInstanceOfImage(word), {6, y}))->setScale(0.5);
        y += 42;
    }
}

void Game::showTexts(Container& card) {
    constexpr const char* LINES[] = {SlotsGameCopyKeys::GOOD_LUCK, SlotsGameCopyKeys::WIN,
                                     SlotsGameCopyKeys::COIN_SIZES, SlotsGameCopyKeys::CHOOSE_LINES};
    // Each line takes the next font of the package, to show as many as possible. With two fonts,
    // the first two lines use them and the last two fall back on LeagueSpartan-Black.
    auto font = _package->manifest.fonts.begin();
    double y = 4;
    for (const char* key : LINES) {
        // The iterator moves on only when it points to a font; at the end it stays there, so the
        // remaining lines fall back too.
        const std::string family =
            font == _package->manifest.fonts.end() ? "LeagueSpartan-Black" : (font++)->first;
        const TextStyle style{.family = family, .size = 24, .colour = CREAM};
        const std::string text = _texts->getCopy(key, {{"coins", "1,250"}});
        card.add(placed(_make->getInstanceOfTextField({_card.width - 16, 34}, style, text, true), {8, y}));
        y += 40;
    }
}

void Game::showButtons(Container& card) {
    const auto skin = skinOf<ButtonsSkin>("IControlBar");
    double x = 6, y = 6;
    for (const ButtonSkin& look : {skin->spin, skin->paytable, skin->plus, skin->most, skin->autoFreeSpin}) {
        if (!look[Button::up]) continue;
        auto button = card.add(_make->getInstanceOfButton(look));
        button->setScale(SMALL);
        // The scale is set first because the width decides about the row. On a card 240 wide, a
        // button of 50 that would start at x 200 goes to the next row instead, and only then gets
        // its position.
        if (x + button->width() > _card.width) x = 6, y += 50;
        button->setPosition({x, y});
        x += button->width() + 8;
    }
}

void Game::showCanvas(Container& card) {
    // The symbol is a stamp for the canvas and is not added to the card. Both drawings below are
    // made in one bundle.
    const auto symbol = _make->getInstanceOfImage(skinOf<SymbolsSkin>("ISymbolsLayer")->sharp.at(0));
    symbol->setScale(SMALL);
    auto canvas = card.add(placed(_make->getInstanceOfCanvas({228, 130}, false), {6, 12}));
    canvas->drawBundled([=] {
        canvas->drawTile(*symbol, 4, 2);
        // The matrix shrinks to 0.7 and then moves: the point {100, 50} lands at {145, 55}.
        canvas->drawTarget(*symbol, Matrix{.a = 0.7, .d = 0.7, .tx = 75, .ty = 20}, true);
    });
}

void Game::showFilters(Container& card) {
    // Needs a package with at least seven symbols. The images below share this one texture, and
    // differ only in their effect.
    const Texture picture = skinOf<SymbolsSkin>("ISymbolsLayer")->sharp.at(6);
    const Ref<Effect> effects[] = {make<ColourEffect>(brightness(0.3)),
                                   make<ColourEffect>(hue(0.5)),
                                   make<ColourEffect>(saturation(-1)),
                                   make<BlurEffect>(0, 12),
                                   make<SoftShadowEffect>(Point{8, 8}, 0, 0.8, 6),
                                   make<SoftShadowEffect>(Point(), GOLD, 1, 10)};
    double x = 6, y = 8;
    for (const Ref<Effect>& effect : effects) {
        auto image = card.add(placed(_make->getInstanceOfImage(picture), {x, y}));
        image->setScale(SMALL);
        image->setEffect(effect);
        // Three images in a row, at x 6, 82 and 158; the six effects fill two rows.
        x = x < 130 ? x + 76 : 6;
        if (x == 6) y += 76;
    }
}

void Game::showSounds(Container& card) {
    const auto skin = skinOf<ButtonsSkin>("IControlBar");
    auto spin = card.add(placed(_make->getInstanceOfButton(skin->spin), {6, 20}));
    spin->setScale(0.6);
    // The player is looked up through this at the moment of the tap. show() has set it before it
    // makes the cards.
    spin->sigClick.add(this, [this] { _sounds->playSoundGroupByName(SlotSoundNames::SOUND_SPIN_MUSIC); });
    auto win = card.add(placed(_make->getInstanceOfButton(skin->most), {6, 90}));
    win->setScale(0.6);
    win->sigClick.add(this, [this] { _sounds->playSoundGroupByName(SlotSoundNames::SOUND_WIN); });
}

}  // namespace gallery
