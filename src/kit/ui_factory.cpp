/*
 * Builds buttons, labels, lines and star ratings in the app's common looks, plays bounces, and
 * saves images to files. The functions keep no state of their own. The button makers share
 * makeButton() for title, font, ground and tap action, then add size and colours. Saving runs in
 * the background and hands the path to a callback; the feedback functions use the same path with a
 * fixed folder.
 */
#include "kit/ui_factory.h"

#include "base/files.h"
#include "device/profile.h"
#include "kit/overlays/toast.h"
#include "ui/animation.h"
#include "ui/window.h"

#include <QDir>
#include <QFile>

#include <cmath>
#include <numbers>

namespace UIFactory {

double screenHeight()
{
    return device::profile().screen.height() - ui::StatusBar::Height;
}

void showErrorMsg(const QString &message)
{
    VLToast::showToast(message);
}

// The button starts with an empty frame. Makers that return it as it is leave the sizing to their
// caller.
static Ref<ui::Button> makeButton(const QString &title, const ui::Font &font, const ui::Image &ground, Tapped tapped)
{
    const auto button = make<ui::Button>(QRectF(), title, font);
    button->setBackgroundImage(ground);
    button->on(ui::Tapped, std::move(tapped));
    return button;
}

static QColor colorOf(TitleColor titleColor)
{
    return titleColor == TitleColor::Dark ? Palette::black : Palette::white;
}

static double widthOf(const QString &title, const ui::Font &font)
{
    // Rounded up so that the title is not cut, and at most as wide as the window.
    return std::ceil(std::min(graphics::textSize(title, font).width(), ui::window().width()));
}

Ref<ui::Button> superNewButtonWithTitle(const QString &title, Tapped tapped, QRectF frame, const ui::Image &image,
    const ui::Image &imagePressed, TitleColor titleColor)
{
    const auto button = makeButton(title, 12, image.stretching(5, 0), tapped);
    button->setFrame(frame);
    button->setBackgroundImage(imagePressed.stretching(5, 0), ui::Highlighted);
    button->setTitleColor(colorOf(titleColor));
    return button;
}

Ref<ui::Button> NewButtonWithTitle(
    const QString &title, Tapped tapped, QRectF frame, QColor background, TitleColor titleColor)
{
    // No ground image: the look comes from the flat colour and the border.
    const auto button = makeButton(title, 15, {}, tapped);
    button->setFrame(frame);
    button->setBackground(background);
    button->setBorder(1, Palette::grey(203));
    button->setTitleColor(colorOf(titleColor));
    return button;
}

Ref<ui::Button> getOrangeButton(const QString &title, Tapped tapped, QPointF origin)
{
    const auto button = makeButton(title, ui::bold(14), ui::Image("btn_orange").stretching(10, 14), tapped);
    // A title 41.3 wide counts as 42 and gives a button of 62 by 29.
    button->setFrame({ origin, QSizeF(widthOf(title, ui::bold(14)) + 20, 29) });
    return button;
}

Ref<ui::Button> getNormalButton(const QString &title, Tapped tapped, QPointF origin)
{
    const auto button = makeButton(title, 12, ui::Image("btn").stretching(30, 15), tapped);
    button->setTitleColor(Palette::ink);
    button->setFrame({ origin, QSizeF(widthOf(title, ui::bold(14)) + 20, 30) }); // As wide as an orange one.
    return button;
}

Ref<ui::Button> orangeNaviButtonForTitle(const QString &title, Tapped tapped)
{
    const auto button = orangeDefaultButton(tapped);
    button->setTitle(title);
    // Measured with the button's own font, so the width follows if orangeDefaultButton() changes
    // it.
    button->setSize({ widthOf(title, button->font()) + 30, 30 });
    return button;
}

Ref<ui::Button> orangeNaviButtonForImage(const ui::Image &image, Tapped tapped)
{
    const auto button = orangeDefaultButton(tapped);
    button->setImage(image);
    button->setSize({ image.size().width() + 30, 30 });
    return button;
}

// Has no title, size or tap action yet. One pair of caps serves both images, so they need matching
// borders.
Ref<ui::Button> getButton(const ui::Image &image, const ui::Image &highlightedImage, int leftCap, int topCap)
{
    const auto button = make<ui::Button>();
    button->setBackgroundImage(image.stretching(leftCap, topCap));
    button->setBackgroundImage(highlightedImage.stretching(leftCap, topCap), ui::Highlighted);
    return button;
}

Ref<ui::Button> orangeDefaultButton(Tapped tapped)
{
    return makeButton({}, ui::bold(12), ui::Image("orange-defBtn").stretching(5, 0), tapped);
}

Ref<ui::Button> bigOrangeButtonForTitle(const QString &title, Tapped tapped)
{
    return makeButton(title, ui::bold(12), ui::Image("big_ora_button").stretching(5, 19), tapped);
}

Ref<ui::Label> commonUILabelWithTitle(
    const QString &title, QRectF frame, QColor textColor, Qt::Alignment alignment, const ui::Font &font)
{
    const auto label = make<ui::Label>(frame, title, font, textColor);
    label->setAlignment(alignment);
    return label;
}

Ref<ui::Label> getVerticallyAlignedLabelWithTitle(
    const QString &title, QRectF frame, int numberOfLines, const ui::Font &font)
{
    const auto label = commonUILabelWithTitle(title, frame, Palette::black, Qt::AlignLeft | Qt::AlignTop, font);
    label->setLines(numberOfLines);
    return label;
}

static QRectF lineFrame(const ui::View &view, double y, double thickness)
{
    // A y of 0 puts the line at the top edge, a negative one at the view's bottom, and any other
    // is the line's lower edge. In a view 44 high, a line of 0.5 starts at 0 for 0, at 43.5 for -1
    // and at 9.5 for 10. The view needs its final height beforehand, as the line is placed once.
    const double top = y == 0 ? 0 : (y < 0 ? view.height() : y) - thickness;
    return { 0, top, ui::window().width(), thickness };
}

ui::View &addLine(ui::View &view, double y)
{
    ui::View &line = view.add(make<ui::View>(lineFrame(view, y, 0.5)));
    line.setBackground(Palette::line);
    // Leaves touches to what lies around and under the line.
    line.setInteractive(false);
    return line;
}

ui::View &addLine2(ui::View &view, double y)
{
    return view.add(make<ui::ImageView>(lineFrame(view, y, 2), "black_line"));
}

Ref<ui::View> grayTableBackgroundView()
{
    const auto view = make<ui::View>();
    view->setBackground(Palette::page);
    return view;
}

Ref<ui::ImageView> starViewForScore(double score, Score reading)
{
    constexpr int Stars = 5;
    // Where low is good the scale is turned round: a score of 1 earns five stars and 4 earns two.
    const double earned = reading == Score::HighIsGood ? score : Stars + 1 - score;
    const auto draw = [earned](QPainter &painter, QSizeF) {
        // Only full stars count, so 3.5 earned colours three. Below 1 they are all grey, and from
        // 5 up all coloured.
        for (int star = 0; star < Stars; ++star)
            ui::Image(earned >= star + 1 ? "colorStar" : "grayStar").draw(painter, QRectF(15 * star, 0, 10, 10));
    };
    return make<ui::ImageView>(QRectF(), ui::Image::drawn({ 75, 10 }, draw));
}

// A swing that dies away to a hundredth, and crosses the goal once for each bounce.
static void playBounce(ui::View &view, ui::Property property, double from, double to, int bounces, double seconds)
{
    constexpr int Steps = 120;
    QList<double> values;
    for (int step = 0; step <= Steps; ++step) {
        const double time = double(step) / Steps;
        // The swing is 1 at the start, which gives from, and the cosine is 0 at the end, which
        // gives to. With two bounces the goal is crossed at 0.2 and 0.6 of the time and reached at
        // 1. Going from 0 to 100, the view is near 116 at 0.4.
        const double swing = std::pow(0.01, time) * std::cos((bounces + 0.5) * std::numbers::pi * time);
        values.append(to + (from - to) * swing);
    }
    ui::play(view, "bounce", { .property = property, .values = values, .seconds = seconds });
}

void setVerticalBounceFor(ui::View &view, double toY, int bounces, double seconds)
{
    // Read before the move, or the swing would have no distance to cover. The view gets its final
    // position at once, and the animation only plays the way there.
    const QPointF from = view.position();
    view.setPosition({ from.x(), toY });
    playBounce(view, ui::Property::Y, from.y(), toY, bounces, seconds);
}

void setHorizonBounceFor(ui::View &view, double toX, int bounces, double seconds)
{
    const QPointF from = view.position();
    view.setPosition({ toX, from.y() });
    playBounce(view, ui::Property::X, from.x(), toX, bounces, seconds);
}

double GetTextViewHeightForString(const QString &text, const ui::Font &font, double width)
{
    constexpr QSizeF Margin { 5, 8 };
    if (text.isEmpty())
        return 0;
    // The text wraps inside the margins, so a width of 200 leaves 190. A text height of 33.4
    // becomes 34, and 50 with the margins.
    return std::ceil(graphics::textSize(text, font, { width - 2 * Margin.width(), 0 }).height()) + 2 * Margin.height();
}

// Making the file is what claims its name, so two workers never take the same one.
static QString writeUnderFreeName(const QByteArray &bytes, const QString &stem, const QString &extension)
{
    // Tries stem, then stem_2, stem_3 and so on, each with the extension.
    for (int number = 1;; ++number) {
        QFile file(number == 1 ? stem + extension : stem + "_" + QString::number(number) + extension);
        // NewOnly makes opening fail if the file exists. Only the owner may read or write the new
        // file.
        if (file.open(QFile::WriteOnly | QFile::NewOnly, QFile::ReadOwner | QFile::WriteOwner)) {
            if (file.write(bytes) == bytes.size() && file.flush())
                return file.fileName();
            // A half-written file is removed, and the empty result tells of the failure.
            file.remove();
            return {};
        }
        // Opening failed although the name is free, so the cause is another one, such as a missing
        // folder. Further numbers would fail alike and the loop would not end.
        if (!file.exists())
            return {};
    }
}

// The callback gets the path of the file, which may carry a number after the name, or an empty
// string if nothing was saved.
void saveImage(const QByteArray &bytes, const QString &folder, const QString &name, Action<const QString &> done)
{
    // Captures by value, because the work may outlive the caller's arguments.
    const auto write = [=] {
        Files::flush(); // The folder may still be waiting to be removed.
        QDir().mkpath(folder);
        return writeUnderFreeName(bytes, folder + "/" + name, ui::Image::decode(bytes) ? ".png" : ".jpg");
    };
    inBackground(write, done);
}

// Shared by saving and deleting, so that both mean the same folder.
static QString feedbackFolder()
{
    return Files::documents() + "/feedbackImage";
}

void savefeedbackImage(const QByteArray &bytes, Action<const QString &> done)
{
    saveImage(bytes, feedbackFolder(), "image", done);
}

void deleteFeedbackImagePath()
{
    // The removal may still be pending when the next image is saved. saveImage() therefore flushes
    // first, or the late removal could take the new file with it.
    Files::removeLater(feedbackFolder());
}

}
