#pragma once

#include "features/discover/photos/album_picker.h"
#include "ui/controls/button.h"
#include "ui/tables/table_view.h"

#include <set>

inline constexpr QColor PostingViolet { 110, 62, 142 };

// The photos of one album, to be ticked.
class MorvilAssetsController : public ui::ViewController, public ui::TableDataSource {
public:
    explicit MorvilAssetsController(AlbumPicker &picker);

    void setAlbum(const device::Album &album);
    QStringList selectedAssets() const; // In the album's order.
    void selectAll(); // As far as the limit allows.
    void deselectAll(); // Spare.

private:
    void viewDidLoad() override;
    void setupToolbarItems(ui::View &bar);

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;

    void toggle(int index);
    bool tick(int index); // False if that would be one too many.
    void selectionDidChange();
    void onPreviewButtonClicked();
    void onFinishedButtonClicked();

    const Weak<AlbumPicker> picker_;
    const AlbumPicker::Rules rules_;
    QStringList assets_;
    std::set<int> ticked_;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    const Ref<ui::Button> previewButton_ = make<ui::Button>(QRectF(11, 10, 48, 27), "预览", 13);
    const Ref<ui::Button> doneButton_ = make<ui::Button>(QRectF(246, 10, 65, 27), "确定", 13);
};
