/*
 * Gives replies that come in pages a common base, which reads the paging numbers under "pagedata".
 */
#pragma once

#include "core/request/model.h"

// One page of messages or questions.
struct VLMessagePage : VLModel {
    // Call this from the function that assembles the page, or the fields stay 0.
    void readPaging(const Value &reply)
    {
        const auto paging = [&](const char *key) { return int(reply["pagedata"][key].integer()); };
        total = paging("total");
        pageCount = paging("page_count");
        start = paging("start");
        end = paging("end");
        page = paging("page");
        pagesize = paging("pagesize");
    }

    int total = 0;
    int pageCount = 0;
    int start = 0;
    int end = 0;
    int page = 0;
    int pagesize = 0;
};
