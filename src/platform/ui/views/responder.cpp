/*
 * Hands touches up the chain of nextResponder() until an override keeps them, and stores
 * attachments, at most one for each type, in a list that is searched from the front.
 */
#include "ui/views/responder.h"

#include "ui/views/view.h"

namespace ui {

QPointF Touch::in(const View &view) const
{
    return view.fromWindow(point_);
}

void Responder::touchBegan(const Touch &touch)
{
    // The Ref holds the next responder during the call, even if its handling takes it out of the
    // tree.
    if (const Ref<Responder> next = nextResponder())
        next->touchBegan(touch);
}

void Responder::touchMoved(const Touch &touch)
{
    if (const Ref<Responder> next = nextResponder())
        next->touchMoved(touch);
}

void Responder::touchEnded(const Touch &touch)
{
    if (const Ref<Responder> next = nextResponder())
        next->touchEnded(touch);
}

void Responder::touchCancelled()
{
    if (const Ref<Responder> next = nextResponder())
        next->touchCancelled();
}

std::shared_ptr<void> &Responder::attachment(const std::type_info &type)
{
    for (auto &[key, value] : attachments_) {
        if (key == type)
            return value;
    }
    // A new entry starts out null; the caller fills it through the returned reference.
    return attachments_.emplace_front(type, nullptr).second;
}

void *Responder::findAttachment(const std::type_info &type) const
{
    for (const auto &[key, value] : attachments_) {
        if (key == type)
            return value.get();
    }
    return nullptr;
}

}
