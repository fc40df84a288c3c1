#include "features/home/guan_entry_view.h"

#include "core/images/image_view.h"
#include "kit/palette.h"
#include "ui/views/label.h"

namespace {

class GuanEntryCell : public ui::TableCell {
public:
    static constexpr double Height = 45;

    GuanEntryCell()
    {
        content().add(picture_).setFit(ui::ImageView::Fill);
        content().add(word_);
        setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
    }

    // Without a word, the picture has to speak for the entry, and takes the word's room.
    void setEntry(const Value &entry)
    {
        word_->setText(entry["show_word"].text());
        picture_->setWidth(word_->text().isEmpty() ? word_->frame().right() - picture_->x() : picture_->height());
        const QString icon = entry["icon_url"].text();
        picture_->setImageURL(icon.isEmpty() ? entry["img_url"].text() : icon);
    }

private:
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(15, 5, 35, 35));
    const Ref<ui::Label> word_ = make<ui::Label>(QRectF(60, 0, 225, Height), "", 14, Palette::ink);
};

}

GuanEntryView::GuanEntryView(const QList<Value> &entries, double room, Action<const QString &> didSelectLinkURL)
    : entries_(entries)
    , didSelectLinkURL_(std::move(didSelectLinkURL))
{
    constexpr qsizetype UsualRows = 7;
    setSize({ 320, std::min(GuanEntryCell::Height * (entries.isEmpty() ? UsualRows : entries.size()), room) });
    setBackground(Palette::white);
    setSeparatorColor(Palette::rowLine);
    setDataSource(this);
}

double GuanEntryView::heightForRow(TableView &, ui::IndexPath)
{
    return GuanEntryCell::Height;
}

Ref<ui::TableCell> GuanEntryView::cellForRow(TableView &, ui::IndexPath path)
{
    const auto cell = reuse<GuanEntryCell>("entry");
    cell->setEntry(entries_[path.row]);
    return cell;
}

void GuanEntryView::didSelectRow(TableView &, ui::IndexPath path)
{
    deselectRow(path);
    didSelectLinkURL_(entries_[path.row]["link_url"].text());
}
