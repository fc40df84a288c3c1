#pragma once

#include <QElapsedTimer>

#include <algorithm>
#include <cstdio>
#include <vector>

// The times of one benchmark, in milliseconds.
class Samples {
public:
    void measure(auto &&work)
    {
        QElapsedTimer timer;
        timer.start();
        work();
        add(timer.nsecsElapsed() / 1e6);
    }

    void add(double milliseconds) { times_.insert(std::ranges::upper_bound(times_, milliseconds), milliseconds); }
    double percentile(double percent) const { return times_.at((times_.size() - 1) * percent / 100); }

    // Such as "frame median=0.210 p99=0.440". `more` holds further figures of the same form.
    void print(const char *name, const QString &more = {}) const
    {
        std::printf("%s median=%.3f p99=%.3f%s\n", name, percentile(50), percentile(99),
            qPrintable(more.isEmpty() ? more : " " + more));
    }

private:
    std::vector<double> times_;
};
