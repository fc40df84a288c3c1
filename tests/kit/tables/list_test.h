#pragma once

#include "base/clock.h"
#include "support/customer.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

// An empty window with a held clock, and a record of what the widget under test reports.
class ListTest : public testing::Test {
protected:
    static constexpr QRectF Frame { 0, 0, 320, 400 };

    ListTest() { Clock::hold(); }
    ~ListTest() override { ui::window().removeSubviews(); }

    static void settle() { Clock::advance(2); }

    // Leaves the finger down and at rest.
    static void pull(QPointF from, QPointF distance)
    {
        constexpr int Steps = 20;
        ui::Customer::press(from);
        for (int step = 1; step <= Steps; ++step)
            ui::Customer::move(from + distance * step / Steps);
        ui::Customer::wait(0.3);
    }

    static void pullAndRelease(QPointF from, QPointF distance)
    {
        pull(from, distance);
        ui::Customer::release();
        settle();
    }

    template <class... Args>
    Action<Args...> note(const QString &word)
    {
        return Action<Args...>::unowned([this, word](Args...) { heard.append(word); });
    }

    QStringList heard;
};
