#pragma once

#include "kit/palette.h"
#include "ui/button.h"
#include "ui/image_view.h"
#include "ui/label.h"

// Ready-styled controls, and the small services that many screens share.
namespace UIFactory {

double screenHeight(); // What lies below the status bar: 548 or 460.

void showErrorMsg(const QString &message); // A toast, for two seconds.

using Tapped = Action<ui::Control &>;
enum class TitleColor { Dark, Light };

Ref<ui::Button> superNewButtonWithTitle(const QString &title, Tapped tapped, QRectF frame, const ui::Image &image,
    const ui::Image &imagePressed, TitleColor titleColor);
Ref<ui::Button> NewButtonWithTitle(
    const QString &title, Tapped tapped, QRectF frame, QColor background, TitleColor titleColor); // In a grey frame.

// These are as wide as their titles need.
Ref<ui::Button> getOrangeButton(const QString &title, Tapped tapped, QPointF origin = {});
Ref<ui::Button> getNormalButton(const QString &title, Tapped tapped, QPointF origin = {});
Ref<ui::Button> orangeNaviButtonForTitle(const QString &title, Tapped tapped);
Ref<ui::Button> orangeNaviButtonForImage(const ui::Image &image, Tapped tapped);

// These have no frame yet.
Ref<ui::Button> getButton(const ui::Image &image, const ui::Image &highlightedImage, int leftCap = 12, int topCap = 9);
Ref<ui::Button> orangeDefaultButton(Tapped tapped);
Ref<ui::Button> bigOrangeButtonForTitle(const QString &title, Tapped tapped);

Ref<ui::Label> commonUILabelWithTitle(const QString &title, QRectF frame, QColor textColor = Palette::ink,
    Qt::Alignment alignment = Qt::AlignLeft, const ui::Font &font = 17);
Ref<ui::Label> getVerticallyAlignedLabelWithTitle(
    const QString &title, QRectF frame, int numberOfLines, const ui::Font &font); // Its text begins at the top.

// A separator as wide as the window that ends at `y`. At 0 it begins there; AtBottom is the view's lower edge.
inline constexpr double AtBottom = -1;
ui::View &addLine(ui::View &view, double y);
ui::View &addLine2(ui::View &view, double y); // Dark, and 2 points thick.

Ref<ui::View> grayTableBackgroundView();

enum class Score { HighIsGood, LowIsGood };
Ref<ui::ImageView> starViewForScore(double score, Score reading = Score::HighIsGood); // Five small stars, whole ones.

// Moves the view's position, swinging about the goal before it comes to rest.
void setVerticalBounceFor(ui::View &view, double toY, int bounces, double seconds);
void setHorizonBounceFor(ui::View &view, double toX, int bounces, double seconds);

// Of a text with the margins that a field of many lines keeps around it. 0 without a text.
double GetTextViewHeightForString(const QString &text, const ui::Font &font, double width);

// Writes "<name>.png", or "<name>_2.png" and so on if that is taken. `done` hears the path; null if it wasn't written.
void saveImage(const QByteArray &bytes, const QString &folder, const QString &name, Action<const QString &> done);
void savefeedbackImage(const QByteArray &bytes, Action<const QString &> done); // For the chat with customer service.
void deleteFeedbackImagePath(); // All of those.

}
