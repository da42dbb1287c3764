/*
 * Animates rewards with short-lived nodes that tweens move and fade. The two flying animations
 * convert their stage points with fromStage() first, so they work only on the stage. Coins report
 * their end by counting: the shared counter falls with each landing. Icons report theirs by a
 * timer whose length is added up from the same durations that drive the flights, so the two must
 * change together. Sparkles report nothing: they blink once and close, or pulse until their
 * container is closed.
 */
#include "shell/widgets/RewardAnimations.hpp"

#include "common/utils/Numbers.hpp"
#include "common/utils/Random.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Tween.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- Coins to the balance

void CoinToBalanceAnimation::start(Point from, Point to, int count, double amount, Ms wait) {
    if (!onStage()) fail(0, "Needs to be added to the stage before you can call start");
    constexpr double SAG = 80;  // coins from one end of the bar to the other take their way below it
    from = fromStage(from);
    to = fromStage(to);
    showValue(from, amount);
    // Added rather than set, so that a start() during an earlier one shares the counter:
    // sigComplete then comes once, after the last coin of both. A count of 0 launches nothing and
    // dispatches nothing.
    _flying += count;
    for (int i = 0; i < count; ++i) {
        auto coin = add(getMovieclip(TextureId::OVERLAY_ANIM_COIN_SPIN, 30));
        coin->setFrame(std::size_t(i) * 2);  // they don't turn in step
        const Point middle{coin->width() / 2, coin->height() / 2};
        // With the pivot in the coin's middle, `middle` is added to each point of the route, so
        // `from` and `to` stay the coin's upper left corner.
        coin->setPivot(middle);
        coin->setPosition(from + middle);
        coin->setVisible(false);
        // From (500, 700) to (100, 100) this gives (180, 400). If both ends are at the same
        // height, the coins dip by SAG instead of flying straight.
        const Point via{to.x + 0.2 * (from.x - to.x), to.y + std::max(0.5 * (from.y - to.y), SAG)};
        Tween& flight = tween(*coin, 1_s).through(via + middle, to + middle).delay(wait + 120_ms * i);
        flight.sigStart.add(coin.get(), [coin = coin.get()] { coin->setVisible(true); });
        // The last coin dispatches sigLanded before sigComplete, so a balance that counts landings
        // is up to date when the end is reported.
        flight.sigDone.add(this, [this, coin = coin.get()] {
            coin->close();
            sigLanded.dispatch();
            if (--_flying == 0) sigComplete.dispatch();
        });
    }
}

void CoinToBalanceAnimation::showValue(Point from, double amount) {
    constexpr Size BOX{1000, 100};
    constexpr double ABOVE = 75, RISE = 50;   // how far above the coins the text starts, and how far it rises
    constexpr double TOP = 120, MARGIN = 20;  // it stays below the profile bar and on the screen
    auto value = add(make<Text>(BOX, _valueFont, "+" + formatCoins(amount)));
    // Measured from the drawn text, as the box is far wider. A text 160 wide gives 100, so with
    // the right edge at 1000 its middle stays at 900 or less.
    const double half = value->textBounds().width / 2 + MARGIN;
    const double right = fromStage({stage().size().width, 0}).x;
    // For from.y = 300 the text rises from 225 to 175. For from.y = 200 the end would be 75, so
    // TOP makes it 120 and the start 170.
    const Point end{std::min(from.x, right - half), std::max(from.y - ABOVE - RISE, TOP)};
    value->setPosition({end.x - BOX.width / 2, end.y + RISE - BOX.height / 2});
    tween(*value, 1.5_s).to(Prop::y, value->y() - RISE);
    // Ends together with the rise: 1.1 s + 0.4 s = 1.5 s.
    fade(*value, 0, 0.4_s).delay(1.1_s);
}

// ---- Icons to where they are counted

void CollectionAnimation::doAnimation(const CollectedIcons& icons) {
    static constexpr Ms FLIGHT = 1_s, FADE = 0.1_s, LAST_STARS = 1_s;
    auto leaves = [&](int icon) { return BURST + icons.interval * icon; };
    const Point from = fromStage(icons.from), to = fromStage(icons.to);
    const char* sparkleId = icons.isPlusEnabled ? TextureId::PAYMENT_COMPLETE_COLLECTION_SPARKLE_PLUS
                                                : TextureId::PAYMENT_COMPLETE_COLLECTION_SPARKLE;
    for (int i = 0; i < icons.count; ++i) {
        auto icon = add(getMovieclip(icons.iconId, 30));
        icon->setScale(icons.scale);
        icon->setPosition(from);
        tween(*icon, BURST)
            .to(Prop::x, from.x + randomRange(-60, 60))
            .to(Prop::y, from.y + randomRange(0, 60))
            .ease(ease::cubicOut);
        // Both tweens move x and y, so this one waits at least until the burst is over. With the
        // default interval the icons leave after 1 s, 1.5 s, 2 s and so on.
        Tween& flight =
            tween(*icon, FLIGHT).to(Prop::x, to.x).to(Prop::y, to.y).ease(ease::cubicIn).delay(leaves(i));
        // Captured by value, because this runs after doAnimation() has returned and `icons` may be
        // gone.
        flight.sigStart.add(this, [=, this] { shine(sparkleId, to); });
        flight.sigDone.add(this, [icon = icon.get()] { fade(*icon, 0, FADE); });
    }
    // Three icons at 500 ms: the last leaves at 2 s, and the signal comes at 4.1 s. Its stars are
    // gone at 3.4 s, so longer times in shine() or spray() have to fit into LAST_STARS.
    loop().after(this, leaves(icons.count - 1) + FLIGHT + FADE + LAST_STARS,
                 [this] { sigComplete.dispatch(); });
}

// A star that appears shortly before the icon lands, turns and fades out.
void CollectionAnimation::shine(const char* sparkleId, Point at) {
    // Times count from the start of the icon's flight, which takes 1 s: visible at 0.8 s, when the
    // spray starts, and faded out at 1.4 s.
    auto star = add(getImage(sparkleId));
    star->setPosition(at);
    star->setAlpha(0);
    tween(*star, 0.1_s).to(Prop::alpha, 1).delay(0.7_s).sigDone.add(this, [=, this] {
        spray(sparkleId, at);
    });
    tween(*star, 0.4_s).to(Prop::rotation, 70).delay(0.8_s);
    tween(*star, 0.3_s).to(Prop::alpha, 0).delay(1.1_s).sigDone.add(this, [star = star.get()] {
        star->close();
    });
}

void CollectionAnimation::spray(const char* sparkleId, Point at) {
    for (int i = 0; i < 4; ++i) {
        auto star = add(getImage(sparkleId));
        star->setPosition(at);
        star->setScale(random());
        tween(*star, 0.6_s)
            .to(Prop::x, at.x + randomRange(-120, 120))
            .to(Prop::y, at.y + randomRange(100, 140))
            .to(Prop::alpha, 0)
            .sigDone.add(this, [star = star.get()] { star->close(); });
    }
}

// ---- Sparkles

Ref<Image> SparkleField::sparkle(double scale) const {
    // Starts invisible, as the callers fade it in after a delay of its own.
    auto image = getImage("bonus/sparkle");
    image->setScale(scale);
    image->setAlpha(0);
    return image;
}

Point SparkleField::randomPoint() const {
    return {random() * _area.width, random() * _area.height / 2};
}

void SparkleField::startAnimation() {
    for (int i = 0; i < amount; ++i) {
        auto image = add(sparkle(random() * 0.5));
        image->setPosition(randomPoint());
        // One repeat with yoyo fades it in and out again, 0.2 s in all. About half of the sparkles
        // start at once, the others within 300 ms.
        tween(*image, 0.1_s)
            .to(Prop::alpha, 1)
            .ease(ease::linear)
            .repeat(1)
            .yoyo()
            .delay(random() < 0.5 ? 0_ms : random() * 300_ms)
            .sigDone.add(image.get(), [image = image.get()] { image->close(); });
    }
}

// Further calls add to the same container, so one removeFadeAnimation() takes all of them away.
// Without points, `amount` sparkles go to random places.
void SparkleField::addFadeAnimation(const std::vector<Point>& points, bool hasRandomScale) {
    if (!_fading) _fading = add(make<Container>());
    auto start = [this](const Ref<Image>& image, Point at) {
        _fading->add(image)->setPosition(at);
        tween(*image, 0.9_s)
            .to(Prop::alpha, maxAlpha)
            .ease(ease::linear)
            .repeat(-1, 0.5_s)
            .yoyo()
            .delay(random() * 1.5_s);
    };
    for (Point middle : points) {
        auto image = sparkle(hasRandomScale ? randomReal(0.4, 0.8) : 1.4);
        start(image, {middle.x - image->width() / 2, middle.y - image->height() / 2});
    }
    if (points.empty())
        for (int i = 0; i < amount; ++i) start(sparkle(random() * 0.8), randomPoint());
}

void SparkleField::removeFadeAnimation() {
    // The member is emptied as well, so a second call does nothing and a later addFadeAnimation()
    // makes a new container.
    if (_fading) std::exchange(_fading, nullptr)->close();
}

}  // namespace kelo
