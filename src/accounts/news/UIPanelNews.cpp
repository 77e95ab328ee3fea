#include "accounts/news/UIPanelNews.h"

REGISTER_CLASS(UIPanelNews)

void UIPanelNews::CheckUnreadNewsForFirstTimeOnly() {}
