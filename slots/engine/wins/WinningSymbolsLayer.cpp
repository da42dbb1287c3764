#include "slots/engine/wins/WinningSymbolsLayer.hpp"

namespace slots {

constexpr rt::Ms LOOP = 2_s;

WinningSymbolsLayer::WinningSymbolsLayer(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin)
    : AbstractSlotComponent(parts, std::move(skin)),
      _movies(add(rt::make<rt::Container>())),
      _frames(add(rt::make<rt::Container>())),
      _details(add(rt::make<rt::Container>())) {
    setTouchable(false);
}

void WinningSymbolsLayer::initChildren(const SymbolsLayer::Grid& grid) {
    auto all = [](const Textures& byLine, const rt::Texture& one) {
        return byLine.empty() && one ? Textures{one} : byLine;
    };
    _squares = all(skin().TexturesWinningSquare, skin().TextureWinningSquare);
    _meters = all(skin().TexturesWinAmountMeterBg, skin().TextureWinAmountMeterBg);
    _indicators = all(skin().TexturesLineNumberIndicator, skin().TextureLineNumberIndicator);
    for (const auto& reel : grid) {
        auto& column = _grid.emplace_back();
        for (const auto& symbol : reel) {
            column.push_back({symbol, _frames->add(getImage(_squares.back())), makeClips()});
            column.back().frame->setVisible(false);
        }
    }
    auto addHidden = [this](const Textures& textures, Ref<rt::Image>& image, Ref<rt::Text>& label) {
        if (textures.empty()) return;
        image = _details->add(getImage(textures.back()));
        label = _details->add(getTextField({image->width(), image->height()}, skin().textStyle, "", true));
    };
    addHidden(_meters, _meter, _amount);
    addHidden(_indicators, _indicator, _lineNumber);
    stopWinningSymbolAnimations();
}

// Makes the clips of all symbols in advance, so that no win has to wait for them.
std::vector<Ref<rt::Clip>> WinningSymbolsLayer::makeClips() {
    std::vector<Ref<rt::Clip>> clips(slotContext.symbolIDs.size());
    for (std::size_t symbol = 0; symbol < clips.size(); ++symbol) {
        const Textures* frames = animationOf(symbol);
        if (!frames) continue;
        clips[symbol] = _movies->add(getMovieClip(*frames, skin().symbolAnimationFPS));
        clips[symbol]->setPivot({clips[symbol]->width() / 2, clips[symbol]->height() / 2});
        clips[symbol]->setLoop(true);
        clips[symbol]->setVisible(false);
    }
    return clips;
}

const Textures* WinningSymbolsLayer::animationOf(std::size_t symbol) const {
    const auto& inOrder = skin().symbolAnimationsTextures;
    if (!inOrder.empty())
        return symbol < inOrder.size() && !inOrder[symbol].empty() ? &inOrder[symbol] : nullptr;
    const auto& byName = skin().symbolAnimationsTexturesWithID;
    const auto named = byName.find(slotContext.symbolIDs[symbol]);
    return named != byName.end() ? &named->second : nullptr;
}

// ---- One win

void WinningSymbolsLayer::playWinningSymbolAnimations(const WinVO& win) {
    stopWinningSymbolAnimations();
    _current.clear();
    for (const SymbolVO& symbol : win.symbols) {
        const std::size_t reel = std::size_t(symbol.reelIndex), row = std::size_t(symbol.symbolIndex);
        if (reel >= _grid.size() || row >= _grid[reel].size()) continue;
        const Box* box = &_grid[reel][row];
        if (std::ranges::find(_current, box) == _current.end()) _current.push_back(box);
    }
    // A win without symbols on the reels takes as long as one with an animation.
    if (_current.empty()) {
        _awaited.push_back(rt::loop().after(this, LOOP, [this] { sigOnCurrentWinComplete.dispatch(); }));
        return;
    }
    auto* line = dynamic_cast<const WinningLineVO*>(&win);
    const int number = line ? line->betLine : -1;
    for (const Box* box : _current) showSymbol(*box, number);
    const Box& leftmost = line && line->isFromRight ? *_current.back() : *_current.front();
    if (win.total() > 0 && !dynamic_cast<const PickBonusVO*>(&win)) showAmount(leftmost, win.total(), number);
    if (line) showLine(leftmost, number);
}

static const rt::Texture& ofLine(const Textures& textures, int line) {
    return std::size_t(line) < textures.size() ? textures[std::size_t(line)] : textures.back();
}

void WinningSymbolsLayer::showSymbol(const Box& box, int line) {
    const rt::Texture& square = ofLine(_squares, line);
    box.frame->setTexture(square);
    box.frame->setPosition(
        {box.symbol->middle().x - square.width() / 2, box.symbol->middle().y - square.height() / 2});
    box.frame->setVisible(true);
    if (const Ref<rt::Clip>& clip = box.clips.at(std::size_t(box.symbol->symbol())))
        playClip(*clip, *box.symbol);
    else
        letBeat(*box.symbol);
}

void WinningSymbolsLayer::playClip(rt::Clip& clip, SymbolImage& symbol) {
    clip.setPosition(symbol.middle());
    clip.setScale(symbol.scaleX());
    clip.setVisible(true);
    _awaited.push_back(clip.sigFinished.add(this, [this, left = skin().numberAnimationLoops]() mutable {
        if (--left == 0) finishSymbol();  // the clip goes on until all symbols have finished
    }));
    clip.play();
    symbol.setVisible(false);
}

void WinningSymbolsLayer::letBeat(SymbolImage& symbol) {
    constexpr int MOVES = 6;  // there and back, three times
    auto beat = getTween(symbol, LOOP / MOVES);
    beat->to(rt::Prop::scale, 0.82).yoyo().repeat(MOVES * skin().numberAnimationLoops - 1);
    beat->sigDone.add(this, &WinningSymbolsLayer::finishSymbol);
    beat->play();
}

void WinningSymbolsLayer::finishSymbol() {
    if (!isWinComplete(++_finished, _current.size())) return;
    stopWinningSymbolAnimations();
    sigOnCurrentWinComplete.dispatch();
}

void WinningSymbolsLayer::stopWinningSymbolAnimations() {
    for (const rt::Id awaited : std::exchange(_awaited, {})) end(awaited);
    _finished = 0;
    for (const Box* box : _current) {
        for (const auto& clip : box->clips) {
            if (!clip) continue;
            clip->stop();
            clip->setVisible(false);
        }
        rt::Tween::endAll(*box->symbol);
        box->symbol->reset();
        box->frame->setVisible(false);
    }
    for (const Ref<rt::Node>& detail : _details->children()) detail->setVisible(false);
}

// ---- Amount and line number

static void showAt(rt::Image& background, rt::Text& label, rt::Point middle, const std::string& text) {
    background.setPosition(
        {std::floor(middle.x - background.width() / 2), std::floor(middle.y - background.height() / 2)});
    label.setPosition(background.position());
    label.setText(text);
    background.setVisible(true);
    label.setVisible(true);
}

// Shows the amount on the lower edge of the frame.
void WinningSymbolsLayer::showAmount(const Box& box, double amount, int line) {
    if (!_meter) return;
    _meter->setTexture(ofLine(_meters, line));
    const rt::Rect frame = box.frame->bounds();
    showAt(*_meter, *_amount, {box.symbol->middle().x, frame.bottom() - skin().meterLift},
           getFormatedString(amount, true));
}

void WinningSymbolsLayer::showLine(const Box& box, int line) {
    if (!_indicator) return;
    _indicator->setTexture(ofLine(_indicators, line));
    const rt::Rect frame = box.frame->bounds();
    showAt(*_indicator, *_lineNumber, {frame.x + _indicator->width() / 6, frame.y + frame.height / 2},
           std::to_string(line + 1));
}

std::vector<rt::Rect> WinningSymbolsLayer::getWinningSymbolBoxBounds() const {
    std::vector<rt::Rect> bounds;
    for (const Box* box : _current) {
        rt::Rect frame = box->frame->bounds();
        bounds.push_back({frame.x + x(), frame.y + y(), frame.width, frame.height});
    }
    return bounds;
}

}  // namespace slots
