/*
 * Turns the raw fields of a review into what the screens show, and lays out its photos as a row of
 * buttons. The functions keep no state. ReviewPhotos keeps its list of big images in the order of
 * its buttons, so that one index serves for both when a photo is tapped.
 */
#include "features/reviews/review_parts.h"

#include "core/images/web_image_engine.h"
#include "core/support/data.h"
#include "kit/palette.h"
#include "ui/overlays/notice.h"

QString shownReviewerName(const QString &name)
{
    // A name of five characters, ABCDE, becomes ABCD**, while ABCD stays whole.
    constexpr int MostCharacters = 4;
    const std::u32string characters = name.toStdU32String(); // So that no emoji is cut in two.
    if (name == "无昵称用户" || characters.size() <= MostCharacters)
        return name;
    return QString::fromUcs4(characters.data(), MostCharacters) + "**";
}

QString shownReviewDate(const QString &creationDate)
{
    constexpr int DateLength = 10;
    return creationDate.size() > DateLength ? creationDate.section(' ', 0, 0) : creationDate;
}

void showPhotoSavingFailure()
{
    ui::showAlert("图片保存失败，请到设置－>隐私－>照片中打开允许访问照片开关", {}, { "知道了" });
}

bool showsReviewTitle(const QString &title, bool isOfMerchant)
{
    return !isOfMerchant && VLFunction::checkStringValid(title.trimmed());
}

double starsForScore(const QString &score)
{
    // The scale is turned round: a score of 1 gives five stars, a score of 5 gives one.
    return 6 - realOf(score);
}

ReviewPhotos::ReviewPhotos(double gap)
    : gap_(gap)
{
}

void ReviewPhotos::setPhotos(const QList<Value> &photos)
{
    removeSubviews();
    bigImages_.clear();
    setSize({ 0, Side });
    for (int index = 0; index < photos.size(); ++index) {
        ui::Button *const button = &add(make<ui::Button>(QRectF(index * (Side + gap_), 0, Side, Side)));
        button->setBackground(Palette::pale);
        button->setRadius(2);
        button->setClips(true);
        // The list is read at the tap, not here, so even the first button hands over the images
        // that later rounds append.
        button->on(ui::Tapped, { this, [this, index, button] { tapped_({ bigImages_, index, *button }); } });
        setImageWithUrl(*button, photos[index]["small_src"].text(), ui::Normal, { .spins = true });
        bigImages_.append(photos[index]["src"].text());
        setWidth(button->frame().right());
    }
}
