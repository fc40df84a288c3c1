#pragma once

#include "base/action.h"
#include "ui/views/view.h"

#include <QMarginsF>

namespace ui {

// A row of pictures, equally wide. Views that callers add lie above them.
class TabBar : public View {
public:
    static constexpr double Height = 49;

    explicit TabBar(Action<int> tapped);
    ~TabBar() override;

    void setCount(int count);
    void setTab(int index, const Image &image, const Image &selectedImage, QMarginsF inset);
    void select(int index);

private:
    class Tab;

    void layout() override;

    const Action<int> tapped_;
    QList<Ref<Tab>> tabs_;
};

}
