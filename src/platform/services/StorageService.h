#pragma once

#include "platform/services/ServiceResult.h"

// Files on a server. `location` names the store that holds them.
class StorageService {
public:
    virtual ~StorageService() = default;

    // Where `file` can be downloaded from. May also raise an error inside the call.
    virtual void GetDownloadAddress(std::string location, std::string file,
                                    Callback<ServiceResult, std::string> done) = 0;
};
