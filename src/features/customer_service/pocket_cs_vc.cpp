/*
 * Builds the home of customer service from a page that the server composes. Each time the screen
 * is about to appear the loader refreshes, and the reply reaches dataDidLoad, which drops the old
 * sections and stacks new ones. Each section starts at the y where the one before ended, and the
 * last y becomes the scrolling height. The unread dot is made anew with its section, so
 * checkUnread may run only after the sections are built.
 */
#include "features/customer_service/pocket_cs_vc.h"

#include "core/session/user_info.h"
#include "features/customer_service/feedbacklist_vc.h"
#include "features/customer_service/service_parts.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "ui/views/image_view.h"

#include <cmath>

static constexpr double ServiceRowHeight = 40;

static void addServiceHeading(ui::View &host, double markerY, const QString &title)
{
    // The marker is 15 high and the label 20, so a label that starts 2.5 higher shares its centre:
    // a marker at 12 puts the label at 9.5, and both centre on 19.5.
    addBox(host, { 15, markerY, 2, 15 }, Palette::red);
    addLabel(host, { 19, markerY - 2.5, 290, 20 }, title, 14);
}

static void addServiceArrow(ui::View &row)
{
    // Reads the row's size, so the row needs its frame first. In one of 320 by 40 the arrow sits
    // at 298 and 13.5, and ends 15 from the right edge.
    row.add(make<ui::ImageView>(QRectF(row.width() - 22, (row.height() - 13) / 2, 7, 13), "cart_arrow"));
}

VLPocketCSVC::VLPocketCSVC()
{
    setTitle("口袋客服");
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLPocketCSVC::showBoxVC()
{
    push(screens().account());
}

void VLPocketCSVC::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), scrollView_);
    scrollView_->setAlwaysBounces(Qt::Vertical);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
}

void VLPocketCSVC::viewWillAppear()
{
    loader_.refresh();
}

void VLPocketCSVC::requestData()
{
    cmsService_.listCmsInfo(CmsPage::CustomerService, loader_.expect(this, &VLPocketCSVC::dataDidLoad));
}

void VLPocketCSVC::dataDidLoad(const VLCmsInfo &page)
{
    // With several greetings the last one wins; with none, the text of an earlier load stays.
    for (const auto &greeting : page.componentsOf<Component104Info>())
        greetingText_ = greeting->promo_word;
    Records<Component63Item> selfService, questionTypes;
    for (const auto &menu : page.componentsOf<Component63Info>()) {
        // The scheme alone decides: these links become question types, and all others count as
        // self service. Both lists keep the server's order across the menus.
        for (const auto &item : menu->component63ItemsArray)
            (item->link_url.startsWith("fb_init://") ? questionTypes : selfService).append(item);
    }

    // Without this, each refresh would pile new sections on the old ones. It takes away the old
    // dot too, which setFeedbacklistView then replaces.
    scrollView_->removeSubviews();
    double y = setGreetingView(0);
    y = setSelfServiceView(y, selfService);
    y = setFeedbacklistView(y);
    y = setQuestionInfoView(y, questionTypes);
    scrollView_->setContentSize({ view().width(), y });
    checkUnread();
}

void VLPocketCSVC::checkUnread()
{
    // Hidden until an answer says 1. The request before is cancelled even if no new one follows,
    // as when the customer id reads as 0.
    unreadSign_->setHidden(true);
    isHaveUnreadService_.cancelService();
    // Looks up unreadSign_ when the answer comes, not now, so it reaches the dot that is current
    // by then.
    const auto show
        = [this](const VLFeedbackisHaveUnread &reply) { unreadSign_->setHidden(integerOf(reply.isHaveUnread) != 1); };
    if (const QString custId = VLUserInfo::sharedUserInfo().custId; integerOf(custId) != 0)
        isHaveUnreadService_.isHaveUnreadFeedback(custId, { this, show });
}

double VLPocketCSVC::setGreetingView(double y)
{
    constexpr double Height = 85;
    ui::View &section = addBox(*scrollView_, { 0, y, view().width(), Height }, Palette::white);
    section.add(make<ui::ImageView>(QRectF(15, 20, 44, 44), "xiaovelora"));

    ui::StyledText greeting("小Velora：", 14, Palette::ink);
    greeting.append(greetingText_, 14, Palette::dark);
    ui::Label &label = addLabel(section, { 69, 20, view().width() - 80, 44 }, {}, 14);
    label.setLines(2);
    label.setText(greeting);
    addClosingLine(section, Height - 1);
    return y + Height;
}

double VLPocketCSVC::setSelfServiceView(double y, const Records<Component63Item> &items)
{
    addServiceHeading(*scrollView_, y + 9, "自助服务");
    const double top = y + 33;
    // Stays at the top if there are no items, which makes the section 53 high. Four items end 70
    // below the top and make it 123.
    double bottom = top;
    for (int index = 0; index < items.size(); ++index) {
        // Three buttons to a row: index 4 gives row 1 and column 1, so x is 112.5 and y is 40
        // below the top.
        const int row = index / 3;
        const QRectF frame(15 + index % 3 * 97.5, top + row * 40, 95, 30);
        ui::Button &button = addRowButton(*scrollView_, frame, opening(*items[index]));
        button.setTitle(items[index]->show_word);
        button.setBorder(0.5, Palette::grey(226));
        button.setBackgroundImage(ui::Image::solid(Palette::grey(134)), ui::Highlighted);
        bottom = frame.bottom();
    }
    addClosingLine(*scrollView_, bottom + 19);
    return bottom + 20;
}

double VLPocketCSVC::setFeedbacklistView(double y)
{
    ui::Button &row = addRowButton(
        *scrollView_, { 0, y, view().width(), ServiceRowHeight }, { this, [this] { push(make<VLFeedbacklistVC>()); } });
    row.setBackground(Palette::white);
    addServiceHeading(row, 12, "提问记录");
    unreadSign_ = &row.add(make<ui::ImageView>(QRectF(80, 16, 8, 8), "kefu_tishi"));
    addServiceArrow(row);
    addClosingLine(row, ServiceRowHeight - 1);
    return y + ServiceRowHeight;
}

double VLPocketCSVC::setQuestionInfoView(double y, const Records<Component63Item> &types)
{
    const double width = view().width();
    addServiceHeading(*scrollView_, y + 20, "我要提问");
    ui::Label &explanation = addLabel(*scrollView_, { 19, y + 42, width - 30, 0 },
        "为了小Velora能及时对您的问题进行解答,请选择具体的问题类型。", 12, Palette::mid);
    explanation.setLines(2);
    // The label starts without height and gets that of its text, measured at the label's width.
    // Rounding up keeps a fraction of the last line from being cut off.
    explanation.setHeight(std::ceil(graphics::textSize(explanation.text(), 12, { explanation.width(), 100 }).height()));

    y = explanation.frame().bottom() + 7;
    for (const auto &type : types) {
        ui::Button &row = addRowButton(*scrollView_, { 0, y, width, ServiceRowHeight }, opening(*type));
        row.setTitle(type->show_word);
        row.setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
        row.setTitleInset({ 19, 0, 0, 0 });
        row.add(make<ui::ImageView>(QRectF(15, ServiceRowHeight - 1, width - 30, 1), "non_close_line"));
        addServiceArrow(row);
        y += ServiceRowHeight;
    }
    return y;
}

// The action holds its own copy of the link, so a later tap doesn't depend on the item still being
// there.
Action<> VLPocketCSVC::opening(const Component63Item &item)
{
    return { this, [link = item.link_url] { VLUIUtils::actionForLinkURL(link, {}, LogPage::CustomerService); } };
}
