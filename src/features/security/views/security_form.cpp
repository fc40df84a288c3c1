/*
 * Stacks a screen's blocks in one scroll view and keeps the field being edited clear of the
 * keyboard. fill() has to come first: it sets the screen that showOkButton() uses and collects the
 * fields that the marks and the scrolling work on. Changes of layout, focus or keyboard height end
 * in showEnd(), which picks the offset. prepareSending() readies sending_ before send() hands it
 * the request.
 */
#include "features/security/views/security_form.h"

#include "base/notices.h"
#include "core/request/model.h"
#include "core/support/views.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"

SecurityForm::SecurityForm(QColor okColor, Action<> okPressed)
    : okButton_(ui::barButton("确定", { this, [this, okPressed] {
                                           endEditing();
                                           okPressed();
                                       } }))
{
    okButton_->setFont(16);
    okButton_->setWidth(std::max(okButton_->width(), 32.0));
    okButton_->setTitleColor(okColor);
    setBackground(Palette::page);
    setAlwaysBounces(Qt::Vertical);
    setIndicators(false);
    setDelegate(this);
    observe(ui::keyboardWillMove, { this, &SecurityForm::keyboardWillMove });
}

void SecurityForm::fill(ui::ViewController &screen, const QList<Ref<ui::View>> &blocks)
{
    screen_ = &screen;
    setHidesTabBarWhenViewWillAppear(screen);
    fillWith(screen.view(), this);
    blocks_ = blocks;
    for (const auto &block : blocks)
        add(block);
    // Searches the tree below this view, so the blocks must have been added. A field created later
    // would neither lose its mark nor be scrolled to.
    fields_ = VLFunction::findAllSpecifyViewByClass<RimField>(*this);
    for (const auto &field : fields_)
        field->onBeginEditing({ this, &SecurityForm::fieldDidBeginEditing });
    restack();
}

void SecurityForm::restack()
{
    double bottom = 0;
    // A hidden block takes no room: heights 86, 44 (hidden) and 60 give y 0, 86 and 86, and a
    // content height of 146 + 20 = 166.
    for (const auto &block : blocks_) {
        block->setY(bottom);
        bottom += block->isHidden() ? 0 : block->height();
    }
    setContentSize({ width(), bottom + 20 });
    showEnd();
}

void SecurityForm::showOkButton()
{
    screen_.get()->navigationItem().setRight({ okButton_ });
}

void SecurityForm::refuse(RimField &field, const QString &reason)
{
    field.setFaulty(true);
    VLToast::showToast(reason);
}

void SecurityForm::prepareSending(const QString &doubt, const Action<const VLModel &> &done)
{
    // Starts both signs of waiting and returns one action that ends both; it holds its own copy of
    // the array, since it runs after this lambda has returned.
    const auto cover = [this](ui::View &host) {
        const Action<> ends[] = { Waiting::spinner().show(host), Waiting::resting().show(*okButton_) };
        return Action<>::unowned([ends] { std::ranges::for_each(ends, &Action<>::operator()); });
    };
    endEditing();
    sending_.setUp(
        *superview(), { .waiting = { cover }, .doubt = doubt, .isHarmlessTwice = doubt.isEmpty(), .refused = done });
}

bool SecurityForm::didSucceed(const VLModel &reply)
{
    if (reply.hasError)
        VLToast::showToast(reply.getErrorMsg());
    return !reply.hasError;
}

void SecurityForm::fieldDidBeginEditing()
{
    for (const auto &field : fields_)
        field->setFaulty(false);
    showEnd();
}

void SecurityForm::keyboardWillMove(const Value &keyboard)
{
    setContentInset({ 0, 0, 0, keyboard["height"].real() });
    // With the keyboard gone, the offset may have been possible only through the inset, so it goes
    // to the nearest resting place.
    if (contentInset().bottom() == 0)
        setContentOffset(nearestRest(contentOffset()), ui::Animated::Yes);
    showEnd();
}

// As far down as keeps the field that is being edited in sight.
void SecurityForm::showEnd()
{
    const auto edited = std::ranges::find_if(fields_, [](const auto &field) { return field->hasFocus(); });
    // A field whose top lies at 150 asks for offset 140. Without a focused field nothing moves.
    if (edited != fields_.end())
        setContentOffset(nearestRest({ 0, (*edited)->convert(QPointF(), this).y() - 10 }), ui::Animated::Yes);
}
