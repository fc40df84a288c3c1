#pragma once

#include "kit/tables/simple_table_view.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"
#include "ui/views/label.h"

// The address with "***" in place of each token, password, code, card, phone or identity number.
QString withoutSecrets(const QString &address);

using AMTableView = VLTableView;

// An address in the developer menu's list, as high as it needs.
class URLListCell : public ui::TableCell {
public:
    URLListCell();

    void setCellData(const QString &address);

private:
    ui::Label &address_;
    ui::View &line_;
};

// What the server answers to an address, in its readable format. It is asked again for that.
class AMDatasCtrlor : public ui::ViewController, public ForAnybody {
public:
    explicit AMDatasCtrlor(const QString &requestURL)
        : requestURL_(requestURL)
    {
    }

private:
    void viewDidLoad() override;

    const QString requestURL_;
};

// The parameters of an address, one a line.
class AMParamCtrlor : public ui::ViewController, public ForAnybody {
public:
    explicit AMParamCtrlor(const QString &requestURL)
        : requestURL_(requestURL)
    {
    }

private:
    void viewDidLoad() override;

    const QString requestURL_;
};
