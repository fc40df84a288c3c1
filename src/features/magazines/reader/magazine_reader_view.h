#pragma once

#include "base/clock.h"
#include "base/value.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

class HoriProductView;
class MiniProductView;

// An open issue. A tap shows the bar and the hot-spots for a moment; a hot-spot uncovers its product.
class MagazineReaderView : public ui::View, public ui::ScrollDelegate {
public:
    struct Host {
        Action<> dismissMagazine;
        Action<> goToCart;
    };

    MagazineReaderView(QSizeF size, const QString &title, const Host &host);
    ~MagazineReaderView() override;

    void loadMagazineResourcesAt(const QString &date);

private:
    void addPages(const Value &pageTable);
    void addHotSpot(const Value &item, double pageX);
    void didScroll(ui::ScrollView &) override { loadPagesInReach(); }
    void loadPagesInReach();

    void tapPressed();
    void setControlsAlpha(double alpha);
    void hideControls(double seconds);
    void showProduct(const QString &productId);
    void productViewShouldCenter();

    struct Page {
        Ref<ui::ImageView> view;
        bool isInReach = false; // Only those have their picture.
    };

    const Ref<HoriProductView> productView_;
    const Ref<MiniProductView> upView_;
    const Ref<ui::View> topBar_;
    QString date_;
    QList<Page> pages_;
    QList<Ref<ui::View>> hotSpots_;
    Timer disappearTimer_; // Runs while bar and hot-spots show.
};
