#pragma once

#include "base/action.h"

#include <QWebEnginePage>
#include <QWebEngineScript>

class QEventLoop;

namespace ui::web {

// Something wants to go to another address.
struct Question {
    enum Cause { OwnLoad, Link, Redirect, Other };

    QString link;
    Cause cause = Other;
    bool isInFrame = false;
};

// Unclear: the old page's scripts have meddled just when the new page was taking over, which it still does.
enum class LoadEnd { Page, Failure, Unclear };

// The engine's page, tamed: it opens nothing on the desktop, and tells all that happens through Actions.
// Inside one of them the engine must not be told to load or stop.
class EnginePage : public QWebEnginePage {
public:
    struct Events {
        Action<const Question &, bool & /*allowed*/> asks;
        Action<const QString & /*link*/> wantsWindow;
        Action<const QString & /*link*/> wantsUnasked; // The page does, and the engine would ask nobody.
        Action<const QString & /*address*/, bool /*announces*/> didReplaceDocument; // Not for a jump inside it.
        Action<const QString & /*link*/> didAnnounce; // The page itself is about to go there.
        Action<> willDepart; // Whoever has caused it.
        Action<bool /*posts*/> didRequestDocument; // Again after a redirect.
        Action<const QString & /*address*/> didBeginDocument;
        Action<> didCompleteDocument;
        Action<> didStartResource;
        Action<> didEndResource;
        Action<LoadEnd> didStopLoading; // Comes late, once for overlapping loads, or not at all.
        Action<> didGetErrorStatus; // Right after that.
        Action<> didStay; // The customer didn't want to leave, and nothing else tells that a load has ended so.
        Action<> didLoseProcess; // Nothing of the page is left.
        Action<const QString & /*kind*/> didChangeEditing; // Of the field that has the caret, as "tel". Empty: none.
        Action<const QString & /*json*/> offersChoices;
    };

    EnginePage();
    void close(); // In place of `delete`, which crashes while the engine is calling.

    Events &events() { return events_; }
    void setFitsWidth(bool fits);
    void setOnline(bool isOnline); // What the page is told.
    void evaluate(const QString &script, QWebEngineScript::ScriptWorldId world, Action<const QString &> result);
    void endProcess(); // For a page that doesn't answer, and would make room for no other.

    // An alert blocks the whole window, so a page gets only a few, until the customer or the program acts on it again.
    bool takeInterruption();
    void allowInterruptions() { interruptions_ = 0; }
    bool isConfirming() const { return confirmation_; }

private:
    bool acceptNavigationRequest(const QUrl &url, NavigationType type, bool isMainFrame) override;
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString &text, int, const QString &) override;
    void javaScriptAlert(const QUrl &origin, const QString &message) override;
    bool javaScriptConfirm(const QUrl &origin, const QString &message) override;
    bool javaScriptPrompt(const QUrl &, const QString &, const QString &, QString *) override { return false; }
    QStringList chooseFiles(FileSelectionMode, const QStringList &, const QStringList &) override { return {}; }

    bool confirm(const QUrl &origin, const QString &message);
    void loadingDidChange(const QWebEngineLoadingInfo &info);
    void replace(QWebEngineScript &script, const QWebEngineScript &newer);

    Events events_;
    const QString mark_; // Tells the companion's console lines from the page's.
    QWebEngineScript fitScript_;
    QWebEngineScript onlineScript_;
    QEventLoop *confirmation_ = nullptr; // Runs while a script waits in confirm().
    int interruptions_ = 0;
    bool isClosed_ = false;
};

}
