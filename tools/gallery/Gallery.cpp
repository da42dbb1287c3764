/*
 * Fills a page with cards that show the display engine at work. init() walks a table of titles and
 * member functions; for each row it adds a card and hands it to the function, which puts nodes on
 * it and, where something should move, starts tweens that repeat without end. The functions share
 * the assets, from which they take textures by name, and the card's size _card. They store nothing
 * in the object, so their order decides only the order of the cards. coin() supplies a centred
 * coin to several of them.
 */
#include "gallery/Gallery.hpp"

#include "runtime/display/CheckBox.hpp"
#include "runtime/display/Effect.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/ListView.hpp"
#include "runtime/display/Markup.hpp"
#include "runtime/display/Mask.hpp"
#include "runtime/display/RenderTexture.hpp"
#include "runtime/display/ScrollView.hpp"
#include "runtime/display/TextInput.hpp"
#include "runtime/display/Timeline.hpp"
#include "runtime/display/Tween.hpp"
#include "runtime/value/Number.hpp"

namespace gallery {

using namespace rt;

static constexpr auto COIN = "animations/3dcoin/3dcoin";

Gallery::Gallery(Ref<Assets> assets) : Page("Engine", SIZE, 5), _assets(std::move(assets)) {}

// A new exhibit needs a method of the Exhibit type and a row in this table. The cards are added in
// the order of the rows.
void Gallery::init() {
    static constexpr struct {
        const char* title;
        Exhibit show;
    } EXHIBITS[] = {
        {"Pictures", &Gallery::showPictures}, {"Clips", &Gallery::showClips},
        {"Text", &Gallery::showText},         {"Marked-up text", &Gallery::showMarkup},
        {"Counting", &Gallery::showCounter},  {"Clipping", &Gallery::showClipping},
        {"Masks", &Gallery::showMasks},       {"Effects", &Gallery::showEffects},
        {"Canvas", &Gallery::showCanvas},     {"Easings", &Gallery::showEasings},
        {"Paths", &Gallery::showPaths},       {"Scrolling", &Gallery::showScrolling},
        {"List", &Gallery::showList},         {"Form", &Gallery::showForm},
    };

    for (auto [title, show] : EXHIBITS) (this->*show)(addCard(title));
}

// The clip is moved by -32 both ways inside a container, which puts the middle of a 64 by 64 frame
// on the container's origin. Position and scale of the container therefore apply to the middle of
// the coin: placed at {30, 130}, it is centred there.
Ref<Container> Gallery::coin() const {
    auto coin = make<Container>();
    coin->add(placed(make<Clip>(_assets->textures(COIN), 30), {-32, -32}));
    return coin;
}

// ---- Drawing

void Gallery::showPictures(Container& card) {
    Texture arrow = _assets->texture("buttons/arrowRight"), close = _assets->texture("buttons/btnCloseGold");
    card.add(placed(make<Image>(close), {10, 10}));
    card.add(placed(make<Image>(arrow), {86, 28}));
    // Mirroring happens about the pivot, which is still at the left edge, so this arrow reaches to
    // the left from x 140, towards the other one.
    card.add(placed(make<Image>(arrow), {140, 28}))->setScaleX(-1);
    auto tinted = card.add(placed(make<Image>(close), {134, 10}));
    tinted->setColour(BLUE);

    auto tiles = card.add(placed(make<Image>(arrow), {10, 90}));
    tiles->setTiles(4, 2);
    auto gradient = card.add(placed(make<Image>(Size{70, 60}), {126, 92}));
    gradient->setCorner(Corner::topLeft, GOLD);
    gradient->setCorner(Corner::topRight, 0xE8478B);
    gradient->setCorner(Corner::bottomLeft, BLUE);
    gradient->setCorner(Corner::bottomRight, BLUE, 0);
    // The pivot goes to the middle of the 70 by 60 picture so that it turns on the spot. The
    // position then means that middle, and has to move by the same amount: 126 + 35 = 161 and 92 +
    // 30 = 122.
    gradient->setPivot({35, 30});
    gradient->setPosition({161, 122});
    // A full turn ends where it began, so the repeat shows no jump; with an ease other than
    // linear, the picture would change speed at the seam.
    tween(*gradient, 8_s).to(Prop::rotation, 2 * M_PI).ease(ease::linear).repeat(-1);
}

void Gallery::showClips(Container& card) {
    card.add(placed(make<Clip>(_assets->textures(COIN), 30), {10, 20}));
    auto slow = card.add(placed(make<Clip>(_assets->textures(COIN), 8), {74, 20}));
    slow->setYoyo(true);
    card.add(placed(make<Clip>(_assets->textures(COIN), 30), {138, 20}))->setReversed(true);
    // The three clips play at 24, 20 and 16 frames a second, at x 22, 80 and 138. The 22. has to
    // be a double, since braces refuse to turn the int sum into a coordinate.
    for (int i = 0; i < 3; ++i)
        card.add(placed(make<Clip>(_assets->textures("animations/loading-animation/LoadingReel"), 24 - 4 * i),
                        {22. + 58 * i, 92}))
            ->setScale(0.75);
}

void Gallery::showText(Container& card) {
    // The top of the next line. Each box is 6 higher than its letters, so the lines start at 6,
    // 24, 46 and 74, and y ends at 112; the justified paragraph follows 2 below that.
    double y = 6;
    for (double size : {12, 16, 22, 32}) {
        auto line = card.add(placed(make<Text>(Size{_card.width - 16, size + 6}, plain(size)), {8, y}));
        line->setText(numberText(size) + " caf\u00e9s");
        y += size + 6;
    }
    TextStyle small = plain(12);
    small.align = Align::justify;
    card.add(placed(
        make<Text>(Size{_card.width - 16, 56}, small,
                   "Justified lines break between words and fill their box from edge to edge, save the "
                   "last one."),
        {8, y + 2}));
}

void Gallery::showMarkup(Container& card) {
    auto text = card.add(placed(make<Text>(Size{_card.width - 16, 100}, plain(16)), {8, 8}));
    // The base style is given to the box and once more to the parser, so change both together.
    text->setText(
        parseMarkup("Win <font color=\"#FFC500\" size=\"24\"><b>5,000</b></font> chips<br><i>every</i> "
                    "<u>day</u> &amp; night",
                    plain(16)));
    TextStyle shining = bold(30);
    shining.outline = WINE;
    shining.metal = {0xFFF7C8, 0xFFE07A, 0xFFC500, 0xD98A00};
    card.add(placed(make<Text>(Size{_card.width - 16, 50}, shining, "METAL"), {8, 110}));
}

void Gallery::showCounter(Container& card) {
    auto total = card.add(placed(make<Text>(Size{_card.width, 60}, bold(40, GOLD)), {0, 20}));
    // The tween hands the lambda a number between 0 and 250000, nearly always with a fraction;
    // floor() keeps that out of sight, so 1234.7 counts as 1234. The lambda holds a bare pointer,
    // so the tween must not outlive the text on which it was started.
    tween(*total, 4_s)
        .value("count", 0, 250000, total.get(),
               [text = total.get()](double coins) { text->setText(numberText(std::floor(coins))); })
        .repeat(-1, 1_s);
    auto fitted = card.add(placed(make<Text>(Size{60, 30}, bold(24)), {76, 100}));
    fitted->setAutoScale(true);
    fitted->setBorder(true);
    // The number of digits grows from 1 to 10 and back, in a box only 60 wide, so the automatic
    // scale has to work harder with each digit. The cast cuts off the fraction: 3.9 gives three
    // eights. The string needs its parentheses, as braces would ask for a list of characters
    // instead.
    tween(*fitted, 3_s)
        .value("digits", 1, 10, fitted.get(),
               [text = fitted.get()](double digits) { text->setText(std::string(std::size_t(digits), '8')); })
        .repeat(-1)
        .yoyo();
}

void Gallery::showClipping(Container& card) {
    // The window's origin is in the middle of the card, and its contents are shifted by half of
    // their 180 by 120, so they are centred as well.
    auto window = card.add(placed(make<Container>(), {_card.width / 2, _card.height / 2}));
    window->add(placed(make<Image>(Size{180, 120}, BLUE), {-90, -60}));
    window->add(placed(make<Text>(Size{180, 120}, bold(40), "REVEAL"), {-90, -60}));
    tween(*window, 2_s)
        .value("clip", 0, 180, window.get(),
               [window = window.get()](double width) {
                   // The clip is in the window's own coordinates and keeps its left edge at -90,
                   // so a width of 90 uncovers the left half. backOut runs past its end before it
                   // settles, which makes the width a little more than 180 for a moment; the
                   // contents end there, so no more of them appears.
                   window->setClip(Rect{-90, -60, width, 120});
               })
        .ease(ease::backOut)
        .repeat(-1, 0.5_s)
        .yoyo();
}

void Gallery::showMasks(Container& card) {
    auto masked = [&](Point position, Mask::Shows shows) {
        auto box = card.add(placed(make<Container>(), position));
        auto picture = box->add(make<Image>(Size{90, 130}, GOLD));
        picture->setCorner(Corner::bottomRight, 0xD30005);
        // The shape is given to the mask and not added to the box, so it is not drawn as a picture
        // of its own. Its x of 45 is the middle of the 90 wide picture, and its centre travels
        // between 30 below the top and 30 above the bottom edge, at y 100 of 130.
        auto shape = coin();
        shape->setPosition({45, 30});
        shape->setScale(1.2);
        tween(*shape, 2_s).to(Prop::y, 100).ease(ease::sineOut).repeat(-1).yoyo();
        box->setMask(make<Mask>(shape, shows));
    };
    masked({12, 20}, Mask::Shows::opaque);
    masked({110, 20}, Mask::Shows::transparent);
}

void Gallery::showEffects(Container& card) {
    // The first coin has no effect, for comparison with the others. The loop below counts to 4 by
    // hand and must follow when this list grows.
    const Ref<Effect> effects[] = {nullptr, make<ColourEffect>(greyscale()), make<BlurEffect>(4, 4),
                                   make<ShadowEffect>(Point{4, 6}, 0, 0.5)};
    for (int i = 0; i < 4; ++i) {
        // Two columns and two rows: i = 3 gives column 1 and row 1, so {156, 126}.
        auto shown = card.add(placed(coin(), {56. + 100 * (i % 2), 46. + 80 * (i / 2)}));
        shown->setEffect(effects[i]);
    }
}

// The card holds only a picture of the canvas's texture. Each step of the tween draws into that
// texture, and what was drawn before stays there until it is erased. Canvas, star and eraser have
// no parent; the lambda's copies of their Refs keep them alive for as long as the tween has the
// lambda.
void Gallery::showCanvas(Container& card) {
    auto canvas = make<RenderTexture>(_card);
    auto picture = card.add(make<Image>(canvas->texture()));
    auto stamp = make<Image>(_assets->texture("popups/gfx/rateUsStar"));
    // The pivot is measured before the scale is set, while width() and height() are still those of
    // the plain picture. It makes the position below that of the star's middle.
    stamp->setPivot({stamp->width() / 2, stamp->height() / 2});
    stamp->setScale(0.4);
    auto fading = make<Image>(_card, 0);
    tween(*picture, 3_s)
        .value("angle", 0, 2 * M_PI, picture.get(),
               [this, canvas, stamp, fading](double angle) {
                   // A figure of eight about the middle of the card: at angle 0 the star is 80 to
                   // the right, at a quarter turn it crosses the middle, at half a turn it is 80
                   // to the left. At 2 pi it is back at its start, so the repeat is smooth.
                   stamp->setPosition(
                       {_card.width / 2 + 80 * std::cos(angle), _card.height / 2 + 60 * std::sin(2 * angle)});
                   canvas->pass([&] {
                       // Takes away 4 percent of what is there, so older stars fade into a trail:
                       // after 25 steps about 36 percent of a star is left. This has to come
                       // before the new star, or that one would be dimmed at once.
                       canvas->draw(*fading, {.alpha = 0.04, .blend = Blend::erase});
                       canvas->draw(*stamp);
                   });
               })
        .ease(ease::linear)
        .repeat(-1);
}

// ---- Moving

void Gallery::showEasings(Container& card) {
    // elasticOut is called with its settings and gives back an ease; the others are eases already.
    const std::pair<const char*, Ease> EASES[] = {
        {"linear", ease::linear},           {"quadOut", ease::quadOut},
        {"strongInOut", ease::strongInOut}, {"backOut", ease::backOut},
        {"bounceOut", ease::bounceOut},     {"elasticOut", ease::elasticOut(0.5, 0.5_s)},
    };
    double y = 10;
    for (auto& [name, ease] : EASES) {
        // The ball is 14 high and its label 20, so 3 more puts it in the middle of the row. All
        // balls take the same time over the same way, which leaves the ease as the only difference
        // between rows.
        auto ball = card.add(placed(make<Image>(Size{14, 14}, GOLD), {92, y + 3}));
        TextStyle style = plain(13);
        style.align = Align::left;
        card.add(placed(make<Text>(Size{80, 20}, style, name), {8, y}));
        tween(*ball, 1.5_s).to(Prop::x, 180).ease(ease).repeat(-1, 0.75_s);
        y += 26;
    }
}

void Gallery::showPaths(Container& card) {
    auto timeline = make<Timeline>(card);
    for (int i = 0; i < 3; ++i) {
        auto flying = card.add(placed(coin(), {30, 130}));
        flying->setScale(0.6);
        timeline->insert(i * 250_ms, *make<Tween>(*flying, 1.2_s));
        // Each coin flies an arc that is symmetrical about x 106, midway between its start at x 30
        // and its end at x 182, both at height 130. The coins set off 250 ms apart and share one
        // duration and one pause.
        tween(*flying, 1.2_s)
            .through({106, 20}, {182, 130})
            .delay(i * 250_ms)
            .ease(ease::sineOut)
            .repeat(-1, 0.6_s);
    }
    timeline->play();
}

// ---- Controls

void Gallery::showScrolling(Container& card) {
    auto view = card.add(placed(make<ScrollView>(Size{_card.width - 16, 120}, Axis::x), {8, 24}));
    for (int i = 0; i < 10; ++i) {
        auto tile = view->content().add(make<Container>());
        tile->add(make<Image>(Size{84, 116}, i % 2 ? WINE_LIGHT : BLUE));
        tile->add(make<Text>(Size{84, 116}, bold(36), std::to_string(i + 1)));
    }
    // The tiles were added without a position, so this has to come after the last of them.
    view->lineUp(8);
    // Main.cpp finds the view by this name in order to drag it for a picture; with another name
    // that run would fail.
    view->name = "tiles";
}

void Gallery::showList(Container& card) {
    auto list = card.add(placed(make<ListView>(
                                    Size{_card.width - 16, 156}, 32.,
                                    [this] {
                                        // Rows are made without knowing their index, so whatever
                                        // depends on it belongs in the second function. That one
                                        // casts to Text and relies on this one making nothing
                                        // else.
                                        auto row = make<Text>(Size{_card.width - 32, 30}, plain(16));
                                        return Ref<Node>(row);
                                    },
                                    [](Node& row, std::size_t index) {
                                        // Indexes start at 0, the labels at 1: the last of the
                                        // 1000 rows reads "Row 1000".
                                        static_cast<Text&>(row).setText("Row " + std::to_string(index + 1));
                                    }),
                                {8, 8}));
    list->replaceRows(1000);
    list->name = "rows";
}

void Gallery::showForm(Container& card) {
    auto input = card.add(placed(make<TextInput>(Size{_card.width - 32, 36}, plain(18, WINE)), {16, 16}));
    input->setBackground(make<Image>(Size{10, 10}, CREAM));
    // Leaves 10 free at both ends: the field is _card.width - 32 wide, and the area starts at 10
    // and is 20 narrower.
    input->setTextArea({10, 0, _card.width - 52, 36});
    input->setPrompt("Your name", plain(18, 0xA08070));
    input->name = "name";

    Texture off = Texture::ofColour(CREAM, 0.3, {32, 32}), on = Texture::ofColour(GOLD, 1, {32, 32});
    auto box = card.add(placed(make<CheckBox>(off, on, true), {16, 76}));
    box->name = "check";
    TextStyle label = plain(16);
    label.align = Align::left;
    card.add(placed(make<Text>(Size{140, 32}, label, "Keep me posted"), {58, 76}));
    auto spinner = card.add(
        placed(make<Image>(_assets->texture("animations/generic-loader/generic-loader")), {106, 138}));
    // Set after the placing, so {106, 138} becomes the place of the pivot, about which the picture
    // turns.
    spinner->setPivot({32, 32});
    spinner->setScale(0.7);
    tween(*spinner, 0.8_s).to(Prop::rotation, 2 * M_PI).ease(ease::linear).repeat(-1);
}

}  // namespace gallery
