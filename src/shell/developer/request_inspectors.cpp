/*
 * Presents a request address as a list row, as the server's answer in a web page, and as
 * parameters line by line. The row and the parameters go through withoutSecrets(), which keeps
 * each parameter's name and masks a value that looks confidential. The web page loads the address
 * unmasked, because the server needs the real values to answer.
 */
#include "shell/developer/request_inspectors.h"

#include "core/support/links.h"
#include "kit/view_parts.h"
#include "net/http.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

#include <QRegularExpression>

#include <cmath>

namespace {

constexpr double AddressRowWidth = 255;
constexpr double AddressRowHeight = 50;

// Also a value that carries further parameters: an address to return to, or JSON.
bool holdsSecret(const QString &name, const QString &value)
{
    // Part of a name is enough, except for verify, which must stand as a word of its own: barcode
    // is masked too, because of code.
    static const QRegularExpression secret(
        "token|secret|sign|session|openid|third_id|ali_user|pass|pwd|psd|code|captcha|\\bverify\\b|"
        "card|identi|id_?n[ou]|number|mobile|phone|tel|mail|username",
        QRegularExpression::CaseInsensitiveOption);
    // A value is searched only if it holds = or :, plain or still escaped after one decoding. So
    // city=mobile stays, while back=token%3D1 becomes token=1 and is masked.
    static const QRegularExpression nested("[=:]|%3[AD]", QRegularExpression::CaseInsensitiveOption);
    const auto plain = [](const QString &text) { return QString(QByteArray::fromPercentEncoding(text.toUtf8())); };
    return plain(name).contains(secret) || (plain(value).contains(nested) && plain(value).contains(secret));
}

void addCloseButton(ui::ViewController &screen)
{
    const QRectF frame(screen.view().width() - 50, ui::StatusBar::Height, 50, 40);
    ui::Button &button = screen.view().add(make<ui::Button>(frame, "关闭", ui::bold(14)));
    button.setTitleColor(Palette::dark);
    button.setTitleColor({ 0, 226, 214 }, ui::Highlighted);
    button.on(ui::Tapped, { &screen, [&screen] { screen.dismiss(); } });
    ui::Keys::setRole(button, ui::Keys::Role::Cancel);
}

}

QString withoutSecrets(const QString &address)
{
    if (!address.contains('?'))
        return address;
    QStringList pairs = address.section('?', 1).split('&');
    // Only values change, and a part without = stays as it is: page=2&token=x becomes
    // page=2&token=***.
    for (QString &pair : pairs) {
        const QString name = pair.section('=', 0, 0);
        if (pair.contains('=') && holdsSecret(name, pair.section('=', 1)))
            pair = name + "=***";
    }
    return address.section('?', 0, 0) + '?' + pairs.join('&');
}

URLListCell::URLListCell()
    : address_(addLabel(content(), { 10, 5, AddressRowWidth - 20, 40 }, {}, ui::bold(12), Palette::dark))
    , line_(addBox(content(), { 0, AddressRowHeight - 1, AddressRowWidth, 1 }, Palette::line))
{
    address_.setLines(0);
    address_.setLineBreak(ui::LineBreak::Characters);
}

void URLListCell::setCellData(const QString &address)
{
    address_.setText(withoutSecrets(address));
    const QSizeF room(address_.width(), 1000);
    // Addresses have few places to break at, so they are measured and drawn with breaks between
    // any characters. The height is rounded up so that the last line isn't cut.
    address_.setHeight(
        std::ceil(graphics::textSize(address_.text(), address_.font(), room, ui::LineBreak::Characters).height()));
    // The 11 are 5 above the text, 5 below and 1 for the line. Text 60 high gives a row of 71 with
    // the line at 70; short text still gets 50.
    setHeight(std::max(address_.height() + 11, AddressRowHeight));
    line_.setY(height() - 1);
}

void AMDatasCtrlor::viewDidLoad()
{
    view().setBackground(Palette::white);
    auto &page = view().add(make<ui::WebPage>(QRectF(0, ui::StatusBar::Height, 320, UIFactory::screenHeight())));
    page.setFitsWidth(true);
    // Added after the page, which covers the same corner and would otherwise lie over the button.
    addCloseButton(*this);
    // Anything but a web address leaves the page blank. The extra parameter is joined with &,
    // which relies on the address having a query already.
    if (VLFunction::isWebAddress(requestURL_))
        page.load({ .url = requestURL_ + "&result_format=3" });
}

void AMParamCtrlor::viewDidLoad()
{
    constexpr QMarginsF Padding(5, 8, 5, 8);
    view().setBackground(Palette::white);
    auto &scroller = view().add(make<ui::ScrollView>(QRectF(0, 40, 320, UIFactory::screenHeight() - 20)));
    scroller.setAlwaysBounces(Qt::Vertical);
    addCloseButton(*this);
    if (!requestURL_.contains('?'))
        return;

    const QString address = withoutSecrets(requestURL_);
    // Masking comes first, as it needs the & that are replaced here. From a?x=1&y=2 come three
    // lines: a?, x=1 and y=2.
    const QString lines = address.section('?', 0, 0) + "?\n" + address.section('?', 1).replace('&', '\n');
    ui::Label &text = addLabel(scroller, scroller.bounds() - Padding, lines, ui::bold(11), Palette::dark);
    text.setLines(0);
    text.sizeToFit();
    scroller.setContentSize({ scroller.width(), text.frame().bottom() + Padding.bottom() });
}
