#include "ui/overlays/info_panel.h"

#include "base/clock.h"
#include "ui/views/animation.h"
#include "ui/views/label.h"

namespace ui {
namespace {

class InfoPanel : public Label {
public:
    static constexpr double Height = 50;
    static constexpr double MoveSeconds = 0.25;

    InfoPanel(double width, InfoKind kind, const QString &title)
        : Label({ 0, -Height, width, Height }, title, bold(14), Qt::white)
    {
        setAlignment(Qt::AlignCenter);
        setLines(2);
        setBackground(kind == InfoKind::Error ? QColor(217, 47, 42) : QColor(63, 185, 124));
    }

    void dropIn(double seconds)
    {
        animate(MoveSeconds, [this] { setY(0); });
        timer_.once(seconds, { this, &InfoPanel::withdraw });
    }

private:
    void withdraw()
    {
        animate(MoveSeconds, [this] { setY(-Height); }, { .done = { this, &View::removeFromSuperview } });
    }

    Timer timer_;
};

}

void showInfoPanel(View &host, InfoKind kind, const QString &title, double seconds)
{
    for (const auto &view : host.subviews()) {
        if (as<InfoPanel>(view))
            view->removeFromSuperview();
    }
    host.add(make<InfoPanel>(host.width(), kind, title)).dropIn(seconds);
}

}
