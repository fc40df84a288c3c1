/*
 * Declares a table screen for goods and three variants of it. The base owns the table and answers
 * its questions; a variant sets its title or search box in viewDidLoad and passes lists to show().
 */
#pragma once

#include "app/example/goods.h"
#include "ui/table_view.h"
#include "ui/text_field.h"
#include "ui/view_controller.h"

// A list of goods. A tap on a row opens its page.
class GoodsScreen : public ui::ViewController, public ui::TableDataSource {
public:
    explicit GoodsScreen(Action<const Goods &> buy = {});

protected:
    void show(const QList<Goods> &goods);

    // Handed on to the page of a tapped row. Empty unless a caller or a subclass sets it.
    Action<const Goods &> buy_;
    // Exists from construction on, so a subclass can use it without waiting for loadView.
    const Ref<ui::TableView> table_ = make<ui::TableView>();

private:
    void loadView() override;

    int numberOfRows(ui::TableView &, int) override { return goods_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    // What the table shows now. Row numbers index into it, so it changes through show() alone,
    // together with a reload.
    QList<Goods> goods_;
};

class HomeScreen : public GoodsScreen {
public:
    using GoodsScreen::GoodsScreen;

private:
    void viewDidLoad() override;
    void didShake() override;
};

class SearchScreen : public GoodsScreen, public ui::TextDelegate {
public:
    using GoodsScreen::GoodsScreen;

private:
    void viewDidLoad() override;
    void didChangeText(ui::TextField &field) override;
    void didPressReturn(ui::TextField &field) override { field.endEditing(); }
};

class CartScreen : public GoodsScreen {
public:
    CartScreen();

    void add(const Goods &goods);

private:
    void viewDidLoad() override;
    void setContent(const QList<Goods> &goods);

    // The cart itself, in the order of adding. The base keeps its own list for display.
    QList<Goods> content_;
};
