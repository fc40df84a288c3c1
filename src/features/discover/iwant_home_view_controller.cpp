/*
 * Shows the entries that the server lists for this screen in a grouped table, and follows the link
 * of the one that is tapped. The loader's request ends in cmsDataLoaded, which draws the groups
 * without dots and then asks whether the 9k9 channel has news. If so, the table is drawn again
 * with dots. Cells are made from groups_ and hasNews_, so a change to either needs a reload, which
 * setHasNews brings.
 */
#include "features/discover/iwant_home_view_controller.h"

#include "core/images/web_image_engine.h"
#include "core/support/links.h"
#include "kit/view_parts.h"
#include "services/content/nine_nine_news.h"
#include "shell/links/router.h"
#include "ui/views/image_view.h"

namespace {

bool leadsToNineNine(const Component63Item &entry)
{
    return entry.link_url.startsWith("9k9");
}

class IWantHomeTableViewCell : public ui::TableCell {
public:
    static constexpr double Height = 45;

    IWantHomeTableViewCell()
    {
        // Has to come first, as the arrow is placed by width(): 320 - 17 puts it at 303.
        setSize({ 320, Height });
        content().add(icon_);
        content().add(title_);
        content().add(unreadFlag_).setBackground(Palette::red);
        unreadFlag_->setRadius(4);
        content().add(make<ui::ImageView>(QRectF(width() - 17, 16, 7, 13), "cart_arrow"));
        for (const auto &line : { topLine_, bottomLine_ })
            content().add(line).setBackground(Palette::grey(234));
    }

    // Sets the icon, title and dot on each call, since a reused cell still holds those of another
    // entry.
    void bindInfo(const Component63Item &entry, bool isUnread)
    {
        setImageWithUrl(*icon_, entry.img_url);
        title_->setText(entry.show_word);
        unreadFlag_->setHidden(!isUnread);
    }

    void setPlace(int row, int rows)
    {
        // Hides the lines at the group's outer edges. Of three rows, the first shows only its
        // bottom line, the second both and the third only its top line; a single row shows none.
        topLine_->setHidden(row == 0);
        bottomLine_->setHidden(row == rows - 1);
    }

private:
    const Ref<ui::ImageView> icon_ = make<ui::ImageView>(QRectF(15, 10, 25, 25));
    const Ref<ui::Label> title_ = make<ui::Label>(QRectF(63, 14, 210, 20), "", 15, Palette::ink);
    const Ref<ui::View> unreadFlag_ = make<ui::View>(QRectF(275, 18, 8, 8));
    const Ref<ui::View> topLine_ = make<ui::View>(QRectF(0, 0, 320, LineWidth));
    const Ref<ui::View> bottomLine_ = make<ui::View>(QRectF(0, Height - LineWidth, 320, LineWidth));
};

}

IWantHomeViewController::IWantHomeViewController()
{
    setTitle("发现");
}

void IWantHomeViewController::viewDidLoad()
{
    fillWith(view(), table_);
    table_->setBackground(Palette::grey(238));
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);
    loader_.setUp({ .failure = FailureCover::line() });
}

void IWantHomeViewController::requestForCms()
{
    cmsService_.listCmsInfo(CmsPage::Discover, loader_.expect(this, &IWantHomeViewController::cmsDataLoaded));
}

void IWantHomeViewController::cmsDataLoaded(const VLCmsInfo &page)
{
    groups_ = page.componentsOf<Component63Info>();
    // Follows the new groups because it reloads the table. Dots from an earlier answer go away
    // until the check below brings them back.
    setHasNews(false);

    QString channel;
    for (const auto &group : groups_) {
        for (const auto &entry : group->component63ItemsArray) {
            // If several entries match, the last one names the channel. If none does, the check is
            // still made, with a null string.
            if (leadsToNineNine(*entry))
                channel = VLFunction::getProperty("page_id", entry->link_url);
        }
    }
    NineNineNews::check(channel, { this, [this] { setHasNews(true); } });
}

void IWantHomeViewController::setHasNews(bool hasNews)
{
    hasNews_ = hasNews;
    table_->reload();
}

Shared<Component63Item> IWantHomeViewController::entryAt(ui::IndexPath path) const
{
    return elementAt(elementAt(groups_, path.section)->component63ItemsArray, path.row);
}

int IWantHomeViewController::numberOfRows(ui::TableView &, int section)
{
    return elementAt(groups_, section)->component63ItemsArray.size();
}

double IWantHomeViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return IWantHomeTableViewCell::Height;
}

Ref<ui::TableCell> IWantHomeViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<IWantHomeTableViewCell>("IWantCMSCell");
    const auto entry = entryAt(path);
    // One flag serves the whole table, so every 9k9 entry gets the dot, whichever of them named
    // the channel.
    cell->bindInfo(*entry, hasNews_ && leadsToNineNine(*entry));
    cell->setPlace(path.row, numberOfRows(table, path.section));
    return cell;
}

void IWantHomeViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    // Selection is dropped at once, so the row isn't still marked when the customer comes back.
    table.deselectRow(path);
    VLUIUtils::actionForLinkURL(entryAt(path)->link_url);
}
