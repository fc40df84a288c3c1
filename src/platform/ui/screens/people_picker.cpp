/*
 * Leads through the address book in two table pages: the people, then the properties of the one
 * tapped. The constructor pushes the first page still empty and asks for the contacts;
 * showPeople() fills it when they arrive. Rows carry only text, so a tap comes back as an index
 * into the list the rows were built from, and both must keep the same order.
 */
#include "ui/screens/people_picker.h"

#include "ui/controls/button.h"
#include "ui/tables/table_view.h"
#include "ui/views/label.h"

namespace ui {

// A list of texts, each with an optional caption above it.
class PeoplePicker::Page : public ViewController, public TableDataSource {
public:
    struct Row {
        QString caption;
        QString text;
    };

    void show(const QList<Row> &rows, const QString &whenEmpty, Action<int> selected)
    {
        rows_ = rows;
        selected_ = std::move(selected);
        // An empty list gets a footer 200 points tall for the message. Otherwise the footer has no
        // height and no text, which also removes an earlier message.
        const auto footer = make<Label>(QRectF(0, 0, 320, rows.isEmpty() ? 200 : 0), "", 17, QColor(150, 150, 150));
        footer->setAlignment(Qt::AlignHCenter);
        footer->setText(rows.isEmpty() ? whenEmpty : QString());
        table_->setFooterView(footer);
        table_->reload();
    }

private:
    struct Cell : TableCell {
        Label &caption = content().add(make<Label>(QRectF(15, 8, 290, 18), "", 13, QColor(0, 122, 255)));
        Label &text = content().add(make<Label>(QRectF(15, 0, 290, 22), "", 16));
    };

    void viewDidLoad() override
    {
        view().add(table_).setFrame(view().bounds());
        table_->setResizing(FlexibleSize);
        table_->setDataSource(this);
    }

    int numberOfRows(TableView &, int) override { return rows_.size(); }
    double heightForRow(TableView &, IndexPath path) override { return rows_[path.row].caption.isEmpty() ? 44 : 58; }

    Ref<TableCell> cellForRow(TableView &table, IndexPath path) override
    {
        const Row &row = rows_[path.row];
        // A reused cell still holds another row's values, so both texts and the position are set
        // each time, even for an empty caption.
        const auto cell = table.reuse<Cell>("row");
        cell->caption.setText(row.caption);
        cell->text.setText(row.text);
        // Without a caption the text is centred in a row of 44 points: 11 + 22 + 11. With one it
        // starts at 28, just below the caption, which ends at 8 + 18 = 26.
        cell->text.setY(row.caption.isEmpty() ? 11 : 28);
        return cell;
    }

    void didSelectRow(TableView &table, IndexPath path) override
    {
        table.deselectRow(path);
        selected_(path.row);
    }

    QList<Row> rows_;
    Action<int> selected_;
    // Made along with the page and not in viewDidLoad(), because showPerson() calls show() before
    // it pushes the page.
    const Ref<TableView> table_ = make<TableView>();
};

PeoplePicker::PeoplePicker(Action<const device::ContactProperty &> picked)
    : picked_(std::move(picked))
{
    const Ref<Page> everybody = makePage("所有联系人");
    NavigationController::push(everybody, Animated::No);
    const auto show
        = [this, page = everybody.get()](const QList<device::Contact> &people) { showPeople(*page, people); };
    device::loadContacts({ this, show });
}

Ref<PeoplePicker::Page> PeoplePicker::makePage(const QString &title)
{
    const auto page = make<Page>();
    page->setTitle(title);
    page->navigationItem().setRight({ barButton("取消", { this, [this] { dismiss(); } }) });
    return page;
}

void PeoplePicker::showPeople(Page &page, const QList<device::Contact> &people)
{
    QList<Page::Row> rows;
    for (const device::Contact &person : people)
        rows.append({ {}, person.name });
    page.show(rows, "没有联系人", { this, [this, people](int index) { showPerson(people[index]); } });
}

void PeoplePicker::showPerson(const device::Contact &person)
{
    QList<Page::Row> rows;
    for (const device::ContactProperty &property : person.properties)
        rows.append({ property.label, property.value });
    // Holds its own copy of the person, so the index stays valid whatever becomes of the list it
    // came from.
    const auto pick = [this, person](int index) {
        dismiss();
        picked_(person.properties[index]);
    };
    const Ref<Page> page = makePage(person.name);
    page->show(rows, "没有号码", { this, pick });
    push(page);
}

}
