#include "base/object.h"

#include <QtGlobal>

#include <exception>
#include <limits>

// So far from zero that a Ref taken inside a destructor can't destroy the object a second time.
static constexpr int Dying = std::numeric_limits<int>::min() / 2;

Object::~Object()
{
    Q_ASSERT_X(owners_ < 0 || std::uncaught_exceptions(), "Object", "objects are made by make()");
}

void Object::destroy() const
{
    owners_ = Dying;
    if (trace_)
        trace_->object = nullptr;
    delete this;
}

std::shared_ptr<Object::Trace> Object::trace() const
{
    if (!trace_ && owners_ > 0)
        trace_ = std::make_shared<Trace>(this);
    return trace_;
}
