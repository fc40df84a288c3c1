/*
 * Takes typed words in place of speech and splits them into a keyword and a price bound. listen()
 * leaves a listener in the shared state and, on a desktop, opens a dialog whose text reaches it
 * through StandIns::say(). stop() withdraws both.
 */
#include "device/recogniser.h"

#include "device/desktop.h"
#include "device/stand_ins.h"

#include <QApplication>
#include <QInputDialog>
#include <QRegularExpression>

namespace device {

// "200 元以下的耳机" means 耳机, for 200 at most.
static Value meaningOf(const QString &words)
{
    static const QRegularExpression price(R"((\d+(?:\.\d+)?)\s*[元块](以下|以内|以上)的?)");
    const QRegularExpressionMatch bound = price.match(words);
    Value meaning = Value::dictionary({ { "keyword", QString(words).replace(price, " ").simplified() } });
    // "200 元以上" sets "lowest_price" to the text "200"; the other two endings set "highest_price".
    if (bound.hasMatch())
        meaning.set(bound.captured(2) == "以上" ? "lowest_price" : "highest_price", bound.captured(1));
    return meaning;
}

void Recogniser::listen(Action<const Utterance &> heard)
{
    stop();
    listener_ = std::make_shared<Action<const QString &>>(
        Action<const QString &>::unowned([this, heard](const QString &typed) {
            // Comes before the answer, so that a caller who listens again from there doesn't have
            // the new listener stopped.
            stop();
            heard({ typed.simplified(), meaningOf(typed) });
        }));
    standInState().listener = listener_;
    if (!hasDesktop())
        return;

    auto *const dialog = new QInputDialog(QApplication::activeWindow()); // So that it stays in front of the phone.
    dialog->setWindowTitle("语音搜索");
    dialog->setLabelText("电脑不识别语音，请输入要说的话：");
    dialog->setOkButtonText("确定");
    dialog->setCancelButtonText("取消");
    dialog->setAttribute(Qt::WA_QuitOnClose, false);
    QObject::connect(dialog, &QDialog::finished, dialog,
        [dialog](int result) { StandIns::say(result == QDialog::Accepted ? dialog->textValue() : QString()); });
    dialog->show();
    dialog_ = dialog;
}

void Recogniser::stop()
{
    // The shared state holds only a weak pointer, which expires with this one.
    listener_.reset();
    if (QDialog *const dialog = std::exchange(dialog_, nullptr)) {
        dialog->hide();
        dialog->deleteLater(); // This may be inside its own signal.
    }
}

}
