#pragma once

#include "HttpConnection.h"

// The same response in gzip, or as it was where that would not save much.
HttpResponse Compress(HttpResponse response);
