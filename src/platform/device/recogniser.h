#pragma once

#include "base/action.h"
#include "base/value.h"

#include <QPointer>

class QDialog;

namespace device {

struct Utterance {
    QString words; // Empty if nothing was heard.
    Value meaning; // A dictionary: "keyword"; "lowest_price" or "highest_price" if the words name one.
};

// Stands in for a speech service: one types what was said, into a dialog on the desktop. It ends with its owner.
class Recogniser {
public:
    Recogniser() = default;
    Recogniser(const Recogniser &) = delete;
    ~Recogniser() { stop(); }

    void listen(Action<const Utterance &> heard); // Answers once. The device has one listener, the latest.
    void stop();

private:
    QPointer<QDialog> dialog_;
    std::shared_ptr<Action<const QString &>> listener_;
};

}
