/*
 * Turns a list of entries into a pager of pictures that moves on by itself, and reports the link
 * of a tapped page to the target. The constructor fills the pictures and links_ side by side, and
 * the tap handler looks the link up by page index.
 */
#include "cms/components/circle_image_view.h"

static constexpr double TurnSeconds = 3;

static QString linkOf(const Value &entry)
{
    const QString link = entry["link_url"].text();
    const QString pageId = entry["page_id"].text();
    return link.isEmpty() && !pageId.isEmpty() ? "cms://page_id=" + pageId : link;
}

CMSCircleImageView::CMSCircleImageView(QRectF frame, const Value &entries, Weak<CMSTarget> target)
    : View(frame)
    , target_(std::move(target))
{
    QStringList pictures;
    for (const Value &entry : entries.elements()) {
        // Entries without a picture are skipped in both lists, or later pages would open their
        // neighbours' links.
        if (entry["img_url"].isText()) {
            pictures.append(entry["img_url"].text());
            links_.append(linkOf(entry));
        }
    }
    if (pictures.isEmpty())
        return;

    VLImagePageScrollView &pager = add(make<VLImagePageScrollView>(bounds()));
    pager.setDelegate(this);
    pager.setRoundRectEnabled(false);
    pager.setTapEnabled(true);
    pager.setCircleEnabled(true);
    pager.setAutoPlayTimeInterval(TurnSeconds);
    pager.refreshPagesForImageURLs(pictures);
}

void CMSCircleImageView::vlImagePageScrollViewDidTapInPage(
    VLImagePageScrollView &, int pageIndex, QPointF, const ui::Image &, const QString &)
{
    QString link = links_.value(pageIndex);
    if (indexEnabled_ && !link.isEmpty())
        link += "&img_no=" + QString::number(pageIndex);
    target_->callTargetTrigger(link);
}
