#pragma once

#include "kit/refreshing/list_ends.h"
#include "ui/scrolling/refresh_control.h"
#include "ui/scrolling/scroll_view.h"

class TilesFooter;
class VLTilesView;

struct VLTilesViewDataSource {
    virtual ~VLTilesViewDataSource() = default;
    virtual int numberOfTilesInTilesView(VLTilesView &) { return 0; }
    // A new view of the tile's size, or null to skip it. Asked again whenever the tile comes near.
    virtual Ref<ui::View> viewForIndex(VLTilesView &, int /*index*/) { return nullptr; }
};

struct VLTilesViewDelegate {
    virtual ~VLTilesViewDelegate() = default;
    virtual void tilesViewDidTrigger(ListTrigger) {} // The board waits until reloadTiles() or doneLoading().
    virtual void tilesViewDidSelect(ui::View & /*tile*/, int /*index*/) {}
    virtual void tilesViewDidScroll(VLTilesView &) {}
    virtual void tilesViewDidEndDragging(VLTilesView &, bool /*willDecelerate*/) {}
    virtual void tilesViewDidEndDecelerating(VLTilesView &) {}
};

// A scrolling board of tiles of any size, in rows. Only those near the visible part have their content.
class VLTilesView : public ui::View, public ui::ScrollDelegate {
public:
    struct Params {
        double x_offset = 0; // Left and right margin.
        double y_offset = 0; // Top margin.
        double x_blank = 0; // Between tiles.
        double y_blank = 0; // Between rows.
        double tail_blank = 0; // After the last row of a board that scrolls.
    };

    explicit VLTilesView(QRectF frame);
    ~VLTilesView() override;

    void setDataSource(Weak<VLTilesViewDataSource> source) { source_ = std::move(source); }
    void setDelegate(Weak<VLTilesViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setParams(const Params &params) { params_ = params; }
    void setShadowEnabled(bool enabled) { shadowEnabled_ = enabled; } // Spare. Tiles darken while pressed.
    void setRefreshEnabled(bool enabled); // Spare.
    void setLoadMoreEnabled(bool enabled);
    // Spare. Words in place of the bare spinner: that it loads, or that all has come.
    void setMoreFooterStyle(bool isLoading);
    void setHeaderLogo(const ui::Image &logo) { headerLogoView_->setLogo(logo); } // While refreshing is off.
    void setFooterLogo(const ui::Image &logo) { footerLogoView_->setLogo(logo); } // While loading more is off.
    ui::ScrollView &contentView() { return *contentView_; }
    ui::RefreshControl &dragRefreshControll() { return *dragRefreshControll_; }

    void reloadTiles();
    void trigger(ListTrigger trigger); // Not while the board waits.
    void doneLoading();

private:
    class Tile;

    void display() override { reloadTiles(); }
    void didScroll(ui::ScrollView &) override;
    void didEndDragging(ui::ScrollView &, bool willDecelerate) override;
    void didEndDecelerating(ui::ScrollView &) override;

    QRectF rectForTile(QSizeF size) const;
    void addTile(int index, const Ref<View> &content);
    bool checkTileRectIsVisible(QRectF rect) const;
    void fixReuseableTiles();
    void fixContentSize();
    void dragRefreshAction();

    const Ref<ui::ScrollView> contentView_ = make<ui::ScrollView>(bounds());
    const Ref<ui::RefreshControl> dragRefreshControll_ = make<ui::RefreshControl>();
    const Ref<TilesFooter> moreView_;
    const Ref<VLLogoView> headerLogoView_ = make<VLLogoView>(ListEnd::Top);
    const Ref<VLLogoView> footerLogoView_ = make<VLLogoView>(ListEnd::Bottom);

    Weak<VLTilesViewDataSource> source_;
    Weak<VLTilesViewDelegate> delegate_;
    Params params_;
    QList<Ref<Tile>> tiles_;
    double tallestTile_ = 0;
    double tilesBottom_ = 0;
    bool shadowEnabled_ = false;
    bool isLoading_ = false;
};
