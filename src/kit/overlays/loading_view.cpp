/*
 * Covers a host view while it waits for a reply, or after a request has failed. The show functions
 * choose a type and a ground; the constructor builds the content for that type, and cover() puts
 * the view in the place of any older one. A tap on a cover that isn't waiting turns it into a
 * spinner and runs its retry. The frame follows the visible part of the host as that is resized or
 * scrolled.
 */
#include "kit/overlays/loading_view.h"

#include "core/request/model.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/toast.h"
#include "ui/controls/spinner.h"
#include "ui/views/image_view.h"

using Type = VLLoadingView::Type;

static Ref<ui::View> makeSpinner(QRectF frame = { 0, 0, 25, 25 }, ui::Spinner::Style style = ui::Spinner::Grey)
{
    const auto spinner = make<ui::Spinner>(frame, style);
    spinner->start();
    return spinner;
}

static Ref<ui::View> makeLine(const QString &text, QRectF frame, QColor color, double fontSize)
{
    return UIFactory::commonUILabelWithTitle(text, frame, color, Qt::AlignHCenter, fontSize);
}

static Ref<ui::View> makeCaptionBox(const QString &caption)
{
    const auto box = make<ui::View>(QRectF(0, 0, 82, 82));
    box->setBackground(colorWithHex(0, 0.77));
    box->setRadius(9);
    box->add(makeSpinner({ 24.5, 17, 33, 33 }, ui::Spinner::White));
    box->add(makeLine(caption, { 0, 49, 82, 23 }, Palette::white, 11));
    return box;
}

static Ref<ui::View> makeFailure(const QString &reason)
{
    const auto failure = make<ui::View>(QRectF(0, 0, 220, 300));
    failure->add(make<ui::ImageView>(QRectF(22.5, 0, 175, 200), "loading_failure"));
    failure->add(makeLine(reason, { 0, 220, 220, 20 }, Palette::grey(187), 14));

    // It only looks like a button: a tap anywhere counts.
    ui::View &button = failure->add(makeLine("刷新一下", { 60, 260, 100, 34 }, Palette::slate, 13));
    button.setBorder(1, Palette::slate);
    button.setRadius(4);
    return failure;
}

static Ref<ui::View> makeContent(Type type, const QString &caption)
{
    // There is no default, so a compiler can warn when a new type has no case here. Spinner leaves
    // the switch for the return at the end.
    switch (type) {
    case Type::Spinner:
        break;
    case Type::Reload:
        return makeLine("加载失败，请点击屏幕重试", { 0, 0, 220, 20 }, Palette::dark, 14);
    case Type::Caption:
        return makeCaptionBox(caption);
    case Type::NoNetwork:
        return makeFailure("网络不太给力,获取数据失败啦.");
    case Type::Busy:
        return makeFailure("客户好多哦,忙不过来了...");
    }
    return makeSpinner();
}

void VLLoadingView::showFromView(ui::View &host, Ground ground)
{
    // A cover that is already there keeps its content, and only its ground changes.
    if (const auto present = coverOf(host))
        present->setGround(ground);
    else
        make<VLLoadingView>(Type::Spinner, ground, QString(), Action<>())->cover(host);
}

void VLLoadingView::showFromView(ui::View &host, const QString &text)
{
    // A present cover stays as it is, also if its caption differs.
    if (!coverOf(host))
        make<VLLoadingView>(Type::Caption, Ground::Transparent, text, Action<>())->cover(host);
}

void VLLoadingView::showReloadFromView(ui::View &host, Action<> retry)
{
    // Without a retry a tap would have nothing to run, so no cover is made, and one that is there
    // stays.
    if (retry)
        make<VLLoadingView>(Type::Reload, Ground::Transparent, QString(), retry)->cover(host);
}

void VLLoadingView::showView(ui::View &host, Type type, Action<> retry)
{
    if (retry)
        make<VLLoadingView>(type, Ground::Opaque, QString(), retry)->cover(host);
}

void VLLoadingView::showFailure(ui::View &host, int errorCode, Action<> retry)
{
    // Any code but NoNetwork is shown as a busy shop.
    showView(host, errorCode == ErrorCode::NoNetwork ? Type::NoNetwork : Type::Busy, retry);
}

void VLLoadingView::closeFromView(ui::View &host)
{
    if (const auto present = coverOf(host))
        fadeAway(*present);
}

VLLoadingView::VLLoadingView(Type type, Ground ground, const QString &caption, Action<> retry)
    : type_(type)
    , retry_(std::move(retry))
    , content_(makeContent(type, caption))
{
    setGround(ground);
    // The content takes no touches, so a tap on the picture or the drawn button counts as one on
    // the cover.
    add(content_).setInteractive(false);
    if (!isWaiting())
        VLToast::keepClearOf(*content_);
}

// One that is fading away doesn't count, or a request sent right after a reply would go without a cover.
Ref<VLLoadingView> VLLoadingView::coverOf(const ui::View &host)
{
    // value(0) gives a null Ref for an empty list, where first() would not be allowed.
    const auto cover = overlaysOn<VLLoadingView>(host).value(0);
    return cover && cover->alpha() > 0 ? cover : nullptr;
}

void VLLoadingView::cover(ui::View &host)
{
    // This also takes those that are fading away, which coverOf() leaves out, so that covers don't
    // pile up.
    for (const auto &old : overlaysOn<VLLoadingView>(host))
        old->removeFromSuperview();
    setFrame(host.visibleContent());
    fadeIn(host.add(Ref(this)));
}

void VLLoadingView::setGround(Ground ground)
{
    setBackground(ground == Ground::Opaque ? Palette::mist : Palette::clear);
}

void VLLoadingView::layout()
{
    // Goes through the subviews instead of content_ alone, as didTap() adds a spinner that must
    // stay in the middle too.
    for (const auto &part : subviews())
        part->setPosition(bounds().center());
}

void VLLoadingView::superviewDidResize()
{
    setFrame(superview()->visibleContent());
}

void VLLoadingView::superviewDidScroll()
{
    // The cover lies in the host's content and would move along with it, so its frame is set anew
    // to the part in sight.
    superviewDidResize();
}

void VLLoadingView::didTap(QPointF)
{
    if (isWaiting())
        return;
    // The type changes before the retry runs, so a cover that was tapped counts as a plain spinner
    // from here on. The line of a Reload fades to make room for the spinner; the picture of
    // another failure stays beneath it.
    if (std::exchange(type_, Type::Spinner) == Type::Reload)
        fadeAway(*content_);
    ui::View &spinner = add(makeSpinner());
    spinner.setPosition(bounds().center());
    fadeIn(spinner);
    // Last, because the retry may itself close or replace this cover. If it calls showFromView()
    // for the same host, that finds this one with its spinner and need not make another.
    retry_();
}
