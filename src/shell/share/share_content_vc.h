/*
 * Holds the state of one microblog post while it is being written. The screen is its table's data
 * source and delegate and its text field's delegate, so scrolling, typing and taps all come back
 * to it. Service, engine and the question of room are fixed at construction; labels and rows exist
 * only once viewDidLoad has run.
 */
#pragma once

#include "core/images/image_view.h"
#include "kit/waiting/covers.h"
#include "shell/share/share_center.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/tables/table_view.h"
#include "ui/views/label.h"

// Where the customer writes a microblog post around what is shared.
class VLShareContentVC : public ui::ViewController,
                         public ui::TableDataSource,
                         public ui::ScrollDelegate,
                         public ui::TextDelegate {
public:
    VLShareContentVC(Weibo service, const SharedItem &item);

private:
    // In the order on the screen. Sections is the count and also sizes rows_, so it must stay
    // last.
    enum Section { PostSection, AccountSection, Sections };

    void viewDidLoad() override;
    void viewWillAppear() override { showAccount(); }
    Ref<ui::TableCell> makeTextRow();
    Ref<ui::TableCell> makePreviewRow();
    Ref<ui::TableCell> makeAccountRow();
    void showAccount();

    int numberOfSections(ui::TableView &) override { return Sections; }
    int numberOfRows(ui::TableView &, int section) override { return int(rows_[section].size()); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override
    {
        return rows_[path.section][path.row]->height();
    }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override
    {
        // The same cell each time, never a copy, because the views inside it are members that are
        // updated in place.
        return rows_[path.section][path.row];
    }
    // viewForHeader makes the same header for any section; the height of 0 is what leaves the post
    // without one.
    double heightForHeader(ui::TableView &, int section) override { return section == AccountSection ? 35 : 0; }
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    bool shouldHighlight(ui::TableView &, ui::IndexPath path) override { return path.section == AccountSection; }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void didScroll(ui::ScrollView &) override;

    int textNum() const;
    void showCount();
    bool shouldChangeText(ui::TextField &, int from, int length, const QString &replacement) override;
    void didChangeText(ui::TextField &) override { showCount(); }

    void share();
    void respond(PostOutcome outcome);

    const Weibo service_;
    SharedItem item_;
    const bool isOverLimit_; // There is no room for the customer's own words.
    const Ref<VLWeiBoEngine> engine_;
    ShownCover mask_;
    int scrollMark_ = 0;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    std::array<QList<Ref<ui::TableCell>>, Sections> rows_;
    // Exists even when there is no row for it, so share() can read its text in either case.
    const Ref<ui::TextField> contentView_ = make<ui::TextField>(QRectF(10, 0, 300, 113), ui::TextField::ManyLines);
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(10, 6, 50, 50));
    const Ref<VLImageView> accountPicture_ = make<VLImageView>(QRectF(10, 6, 50, 50));
    // Set by makeTextRow, hence null when isOverLimit_ is true.
    Ref<ui::Label> counter_;
    Ref<ui::Label> accountName_;
    Ref<ui::Button> submitButton_;
};
