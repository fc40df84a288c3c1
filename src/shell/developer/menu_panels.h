#pragma once

#include "base/action.h"
#include "base/clock.h"
#include "ui/entry/text_field.h"
#include "ui/views/label.h"

// The parts of the developer menu. They lie at 0, 0 until the menu places them.

// A panel whose fields give up the keyboard at the return key.
class MenuForm : public ui::View, public ui::TextDelegate {
protected:
    using View::View;

    ui::TextField &addField(QRectF frame, double fontSize);
    void addButton(QRectF frame, const QString &title, Action<> tapped);

private:
    void didPressReturn(ui::TextField &) override { endEditing(); }
};

// A link to send to the client as if it had been pushed. It remembers the last one.
class MenuPushBar : public MenuForm {
public:
    MenuPushBar(double width, Action<const QString &> push);

private:
    void pushAction();

    const Action<const QString &> push_;
    ui::TextField &link_;
};

// The addresses of a server that the configuration doesn't name.
class MenuServerPanel : public MenuForm {
public:
    MenuServerPanel(double width, Action<bool /*isSaved*/> didTrySaving);

    void initCustApiContent(); // With the server in use.

private:
    void saveCustApiAction();

    const Action<bool> didTrySaving_;
    QList<std::pair<const char *, Ref<ui::TextField>>> fields_; // With their keys in the user defaults.
};

// The versions that the client can claim to be.
class MenuVersionChoice : public ui::View {
public:
    MenuVersionChoice();
};

// A short message that rises from the bottom of its superview for a second.
class MenuNoticeBar : public ui::View {
public:
    explicit MenuNoticeBar(QSizeF menuSize);

    void show(const QString &text, Action<> completion);

private:
    const double hiddenY_;
    ui::Label &label_;
    Timer stay_;
};
