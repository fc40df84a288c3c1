#pragma once

#include "kit/tables/record_list.h"
#include "services/messages/pocket_cs_service.h"
#include "shell/loading/loader.h"

// The customer's questions, each with its latest message and a dot for an unread answer.
class VLFeedbacklistVC : public ui::ViewController {
public:
    VLFeedbacklistVC();

private:
    void viewDidLoad() override;
    void viewWillAppear() override;

    void requestPage(int page);
    void showPage(const VLFeedbacklistInfo &reply);
    void didFail();
    void openQuestion(const VLFeedback &question);

    const Ref<RecordList<VLFeedback>> list_ = make<RecordList<VLFeedback>>();
    VLPocketCSService pocketCSService_;
    Loader loader_ { this, &VLFeedbacklistVC::requestPage };
};
