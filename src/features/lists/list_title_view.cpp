/*
 * Draws a label over the picture of a search field and stays hidden until the first result gives
 * it a text.
 */
#include "features/lists/list_title_view.h"

#include "base/text.h"
#include "ui/views/image_view.h"

ListTitleView::ListTitleView()
    : Control({ 0, 0, 203, 44 })
{
    add(make<ui::ImageView>(QRectF(0, 7, width(), 30), ui::Image("Searchbox").stretching(40, 15)));
    add(label_).setSmallestFont(11);
    setHidden(true);
}

void ListTitleView::showResult(const QString &name, const QString &totalCount)
{
    constexpr qsizetype Longest = 6;
    // A name of six characters stays whole; one of seven keeps five and gets the dots.
    const QString shortName = name.size() > Longest ? leadingCharacters(name, Longest - 1) + "..." : name;
    if (totalCount.isEmpty())
        label_->setText(name.isEmpty() ? "搜索" : shortName);
    else
        label_->setText(QString("%1 共%2个结果").arg(shortName, totalCount));
    setHidden(false);
}
