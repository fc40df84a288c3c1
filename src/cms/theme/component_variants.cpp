/*
 * Provides the banner, the ticker and the score line of theme pages. The banner and the ticker
 * read their items from "content.value" and open the page of the one that is tapped. The ticker
 * stacks a picture, the sliding lines and a button, and asks the lines which item shows only when
 * the tap comes.
 */
#include "cms/theme/component_variants.h"

#include "base/configuration.h"
#include "cms/theme/sliding_lines.h"
#include "core/images/image_view.h"
#include "kit/palette.h"
#include "shell/links/router.h"
#include "ui/views/label.h"

static constexpr double TickerSeconds = 5;
static constexpr QPointF TickerTravel(320, 0);

Component8::Component8(const Value &layoutItem, const Value &cmsData, const ThemePage &page)
    : ThemeComponent(layoutItem, page)
{
    const Value items = cmsData.at("content.value");
    const auto singleTap = [items](int index) {
        // An item whose page number isn't above 0 can be seen but opens nothing.
        if (items[index]["page_id"].integer() > 0)
            VLUIUtils::showViewControllerByCMSlink(pageLinkOf(items[index]));
    };
    addBanner(items, { this, singleTap });
}

Component16::Component16(const Value &layoutItem, const Value &cmsData, const ThemePage &page)
    : ThemeComponent(layoutItem, page)
{
    createImageView(layoutItem.at("showImage.img_url").text());

    const Value items = cmsData.at("content.value");
    QList<Ref<View>> labels;
    // Makes one label for each item, in the same order, so that shownIndex() also finds the item.
    for (const Value &item : items.elements())
        labels.append(createLabel(layoutItem["showText"], item["link_word"].text(), { Palette::white, 17 }));
    auto *const lines = &add(make<SlidingLines>(bounds(), labels, TickerTravel, TickerSeconds));
    addButton(bounds(), { this, [this, lines, items] { buttonPressed(items[int(lines->shownIndex())]); } });
}

void Component16::createImageView(const QString &url)
{
    auto &view = add(make<VLImageView>(bounds()));
    // The configured background is replaced by a bundled picture, so its URL isn't passed on for
    // loading.
    if (url == Configuration::value("promotion_background").text())
        view.setImage("cuxiao_bg");
    else
        view.setImageURLWithIndicator(url);
}

void Component16::buttonPressed(const Value &item)
{
    const bool isLogged = logTap();
    // If the layout item names an event, the tap is logged by now, and None is passed on.
    // Otherwise the link goes out with the home page.
    if (item)
        VLUIUtils::actionForLinkURL(pageLinkOf(item), {}, isLogged ? LogPage::None : LogPage::Home);
}

StarComponent::StarComponent(QRectF frame, double score)
    : View(frame)
{
    add(make<ui::Label>(bounds(), "评分：", 12));
    // Moved 35 to the right to leave room for the word, and up by 1.
    add(makeScoreStars(bounds().translated(35, -1), score));
}
