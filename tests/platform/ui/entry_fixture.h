/*
 * Gives the text field and keyboard tests a form on the stage that logs events in the order they
 * arrive. The field reports through its delegate, changes of text and keyboard moves come as
 * notices, and all end up in one list that takeEvents() empties. Tests therefore compare the exact
 * sequence since they last looked.
 */
#pragma once

#include "base/clock.h"
#include "base/notices.h"
#include "support/customer.h"
#include "ui/entry/text_field.h"
#include "ui/views/parts/stage.h"

#include <gmock/gmock.h>

// A page with one field, which writes down all that it hears of fields and of the keyboard.
class Form : public ui::View, public ui::TextDelegate {
public:
    Form()
        : View(ui::stage().bounds())
    {
        observe(ui::textDidChange, { this, [this] { hear("notice"); } });
        observe(
            ui::keyboardWillMove, { this, [this](const Value &move) { hear("keyboard " + move["height"].text()); } });
    }

    ui::TextField &addField(QRectF frame, ui::TextField::Lines lines = ui::TextField::OneLine)
    {
        auto &field = add(make<ui::TextField>(frame, lines));
        field.setDelegate(this);
        return field;
    }

    // Leaves the list empty, so each check sees only what is new.
    std::string takeEvents() { return std::exchange(events_, {}).join(", ").toStdString(); }

    // Tests replace these two to refuse editing or single changes; the question is logged either
    // way.
    bool allowsEditing = true;
    std::function<bool(ui::TextField &, const QString &)> allowsChange = [](auto &, auto &) { return true; };

private:
    bool shouldBeginEditing(ui::TextField &) override
    {
        hear("may begin");
        return allowsEditing;
    }
    bool shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement) override
    {
        hear(QString("may change %1+%2 '%3'").arg(from).arg(length).arg(replacement));
        return allowsChange(field, replacement);
    }
    void didBeginEditing(ui::TextField &) override { hear("began"); }
    void didChangeText(ui::TextField &field) override { hear("changed '" + field.text() + "'"); }
    void didPressReturn(ui::TextField &) override { hear("return"); }
    void didEndEditing(ui::TextField &) override { hear("ended"); }
    void hear(const QString &event) { events_.append(event); }

    QStringList events_;
};

struct FormTest : testing::Test {
    FormTest()
    {
        Clock::hold();
        ui::stage().put(form, ui::Stage::Level::Window);
    }
    // The stage outlives the test, so the form has to be taken off it.
    ~FormTest() override { form->removeFromSuperview(); }

    // Half a second lets the keyboard finish coming up; the events of that are then thrown away.
    void beginEditing(ui::TextField &edited)
    {
        edited.focus();
        Clock::advance(0.5);
        form->takeEvents();
    }

    // Must stay above field, whose initialiser uses it.
    const Ref<Form> form = make<Form>();
    ui::TextField &field = form->addField({ 10, 40, 200, 30 });
};
