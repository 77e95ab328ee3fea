#pragma once

#include <string>
#include <vector>

#include "platform/reflect/TypeInfo.h"

// People, as Facebook's web service sends them.
struct FBUser {
    std::string name, id;
    FIELDS(name, id)
};

struct FBCursors {
    std::string before, after;
    FIELDS(before, after)
};

struct FBGraphPaging {
    FBCursors cursors;
    std::string next, previous;  // addresses of the pages beside this one; empty where there is none
    FIELDS(cursors, next, previous)
};

struct FBGraphSummary {
    int total_count = 0;
    FIELDS(total_count)
};

// One page of a list of them.
struct FBGraphResult {
    std::vector<FBUser> data;
    FBGraphPaging paging;
    FBGraphSummary summary;
    FIELDS(data, paging, summary)
};

// An invitation, asked for by its ID.
struct FBReqIdResult {
    FBUser from;
    FIELDS(from)
};
