#pragma once

#include <string>
#include <vector>

#include "platform/base/Callback.h"
#include "platform/reflect/TypeInfo.h"
#include "platform/routine/Routine.h"

// One page of a list of people, as Facebook's web service sends it.
struct FBGraphResult {
    struct User {
        std::string name;
        std::string id;
        FIELDS(name, id)
    };
    struct Paging {
        std::string next;  // the next page's address; empty on the last one
        FIELDS(next)
    };
    std::vector<User> data;
    Paging paging;
    FIELDS(data, paging)
};

class FacebookFriends {
public:
    // Gives the IDs of everybody on this page and on all that follow, or says what went wrong.
    static Routine GetPlayersFriendNextPage(FBGraphResult page, Callback<std::vector<std::string>> onFinished,
                                            Callback<std::string> onError);
};
