#pragma once

#include "services/trade/express_service.h"
#include "ui/views/view.h"

// One event on a parcel's time line. It is as high as its texts need.
class ExprOrderListView : public ui::View {
public:
    struct Place {
        bool isNewest;
        bool isOldest;
    };

    ExprOrderListView(const VLExpressDetail &event, Place place);

private:
    double addText(const QString &text, double y, double greatestHeight); // Gives its lower edge.
    void addTimeLine(Place place);
};
