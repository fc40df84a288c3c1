#pragma once

#include "services/account/user_service.h"
#include "shell/loading/loader.h"
#include "ui/scrolling/scroll_view.h"

// A page about one figure of the account, with notes below it. It loads once, and is blank until then.
class CustInfoPage : public ui::ViewController {
protected:
    explicit CustInfoPage(const QString &failureText);

    virtual void fill(const VLCustInfo &info) = 0; // From the top down, with the functions below.

    ui::View &addBlock(double height);
    ui::View &addFigureRow();
    void addZeroPicture(const ui::Image &picture, double height);

private:
    void viewDidLoad() override;

    void getData();
    void custInfoDidLoad(const VLCustInfo &info);
    void clear();

    const QString failureText_;
    VLUserService infoService_;
    Loader loader_ { this, &CustInfoPage::getData };
    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
};

// The cash that the shop holds for the customer, mostly from refunds.
class CustInfoViewController : public CustInfoPage {
public:
    CustInfoViewController();

private:
    void fill(const VLCustInfo &info) override;
};

// The customer's points, and how they are earned.
class CustPointsController : public CustInfoPage {
public:
    CustPointsController();

private:
    void fill(const VLCustInfo &info) override;
    void addNote(const QString &heading, const QString &text);
};
