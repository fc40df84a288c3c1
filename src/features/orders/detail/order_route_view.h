#pragma once

#include "base/value.h"
#include "ui/views/view.h"

// The stages of an order's way to the customer, from left to right: orange as far as it has come.
class VLOrderRouteView : public ui::View {
public:
    static constexpr double Height = 61;

    VLOrderRouteView(QRectF frame, const QList<Value> &routeInfo);
};
