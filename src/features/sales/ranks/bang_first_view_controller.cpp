/*
 * Loads an index of rankings and shows each group as one cell, whose entries open their own
 * ranking. The reply is first turned into groups, which carry title, colour, entries and tap
 * action, and these then fill the table in one go.
 */
#include "features/sales/ranks/bang_first_view_controller.h"

#include "features/sales/ranks/rank_cells.h"
#include "features/sales/ranks/rank_lists.h"
#include "kit/overlays/empty_view.h"
#include "kit/view_parts.h"

void VLBangFirstViewController::viewDidLoad()
{
    setTitle("排行榜");
    fillWith(view(), list_);
    list_->tableView().setBackground(Palette::gridGround);
    list_->tableView().setSeparatorColor(Palette::clear);
    loader_.load();
}

void VLBangFirstViewController::requestIndex()
{
    service_.listBangNew1st(loader_.expect(this, &VLBangFirstViewController::indexDidLoad));
}

void VLBangFirstViewController::indexDidLoad(const VLModel &reply)
{
    constexpr QColor Colors[] = { Palette::red, Palette::green, Palette::orange, Palette::blue };
    QList<BangGroupCell::Group> groups;
    for (const Value &group : reply.dictOriginalData["list"].elements()) {
        const QString title = group["titleCall"].text();
        const auto open = [this, title](const BangEntry &entry) {
            // The next screen's title joins the entry's name and the group's title.
            push(make<VLBangSecondViewController>(entry.type, entry.name + title));
        };
        // Groups without entries are skipped and use up no colour. The colours repeat after four,
        // so the fifth group shown is red again.
        if (const auto entries = recordsFrom<BangEntry>(group["content"]); !entries.isEmpty())
            groups.append({ title, Colors[groups.size() % std::size(Colors)], entries, { this, open } });
    }
    list_->appendDataArray<BangGroupCell>(groups);
    list_->refreshTable();
    if (groups.isEmpty())
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "榜单还没有揭晓");
}
