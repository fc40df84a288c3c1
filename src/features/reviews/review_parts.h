#pragma once

#include "base/value.h"
#include "ui/controls/button.h"

// What the list of reviews and the page of one review show alike.

QString shownReviewerName(const QString &name); // A long one loses its end.
QString shownReviewDate(const QString &creationDate); // Without the time.
bool showsReviewTitle(const QString &title, bool isOfMerchant);
double starsForScore(const QString &score);
void showPhotoSavingFailure();

// The thumbnails of a review's photos, side by side. It is as wide as they need.
class ReviewPhotos : public ui::View {
public:
    static constexpr double Side = 50;

    struct Tap {
        QStringList bigImages;
        int index;
        const ui::Button &thumbnail;
    };

    explicit ReviewPhotos(double gap);
    void setPhotos(const QList<Value> &photos);
    void onTap(Action<const Tap &> tapped) { tapped_ = std::move(tapped); }

private:
    const double gap_;
    QStringList bigImages_;
    Action<const Tap &> tapped_;
};
