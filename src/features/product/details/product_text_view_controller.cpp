/*
 * Shows one plain-text section of a book's description above the buy bar. The title given to the
 * constructor is looked up among the sections built from the product, and the match supplies both
 * the event to log and the text. The text is then laid out paragraph by paragraph in a scroll
 * view.
 */
#include "features/product/details/product_text_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/product/details/book_detail_text.h"
#include "features/reviews/buy_bar.h"
#include "kit/palette.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

namespace {

// Keeps title, log event and text together, so that one match on the title yields all three.
struct Section {
    QString title;
    LogEvent event;
    QString text;
};

// The titles double as keys: they must equal the category passed to the constructor, character for
// character. The last section is not stored text but is assembled from the product's facts.
QList<Section> sectionsOf(const ProductV2 &product)
{
    const ProductDesc &description = *product.productDesc;
    return {
        { "编辑推荐", LogEvent::EditorsNote, description.abstract },
        { "目录", LogEvent::TableOfContents, description.catalog },
        { "内容推荐", LogEvent::BookContent, description.content },
        { "作者简介", LogEvent::AuthorIntro, description.authorintro },
        { "出版信息", LogEvent::PublishingInfo, assembleBookDetailString(*product.productInfoNew) },
    };
}

// A label for each paragraph, so that a long text is never painted as one picture.
Ref<ui::View> textView(QRectF frame, const QString &text)
{
    constexpr double Edge = 15;
    constexpr double ParagraphGap = 12;
    const auto view = make<ui::ScrollView>(frame);
    double y = Edge;
    // Removing '\r' first makes "\r\n" and "\n" split alike. An empty line becomes an empty
    // paragraph, and an empty text still yields one.
    for (const QString &paragraph : QString(text).remove('\r').split('\n')) {
        ui::StyledText styled(paragraph);
        styled.setLineSpacing(6);
        // The width is fixed by the frame and the margins; the height starts at 0 and is found
        // below.
        ui::Label &label
            = view->add(make<ui::Label>(QRectF(Edge, y, frame.width() - 2 * Edge, 0), "", 15, Palette::ink));
        label.setLines(0);
        label.setText(styled);
        // Must follow the line limit and the text, since the fitted height depends on both and the
        // next paragraph is placed by it.
        label.sizeToFit();
        // Rounded up so paragraphs start at whole units: the first starts at 15, and if it is 40.2
        // high, the next starts at 15 + 41 + 12 = 68.
        y += std::ceil(label.height()) + ParagraphGap;
    }
    // By now y lies one gap below the last paragraph, which serves as the bottom margin.
    view->setContentSize({ frame.width(), y });
    view->setAlwaysBounces(Qt::Vertical);
    view->setResizing(ui::FlexibleHeight);
    return view;
}

}

ProductTextViewController::ProductTextViewController(
    const QString &category, const ProductV2 &product, const Ref<ui::View> &buyBar)
    : category_(category)
    , productInfo_(product)
    , buyBar_(buyBar)
{
}

void ProductTextViewController::viewDidLoad()
{
    setTitle(category_);
    ui::View &content = addContentAbove(buyBar_, *this);
    for (const auto &[title, event, text] : sectionsOf(productInfo_)) {
        // A category that matches no title leaves the content empty and logs nothing.
        if (title == category_) {
            UserOperateLog::addUserOperate(LogPage::Product, event, { productInfo_.productInfoNew->product_id });
            content.add(textView(content.bounds(), text));
        }
    }
}
