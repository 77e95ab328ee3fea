#include "platform/services/Services.h"

void Services::Deliver() {}
