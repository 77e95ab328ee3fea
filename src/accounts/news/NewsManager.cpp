#include "accounts/news/NewsManager.h"

REGISTER_CLASS(NewsManager)

NewsManager& G::News() {
    return NewsManager::Instance();
}

void NewsManager::ReloadActiveNews() {}
NewsManager::Items NewsManager::GetActiveOrUnreadNews(DateTime) const {
    return {};
}
NewsManager::Item* NewsManager::GetNews(int) const {
    return nullptr;
}
NewsManager::Item* NewsManager::CurrentActiveNews() {
    return nullptr;
}
void NewsManager::DisplayNews() {}
void NewsManager::MoveNext() {}
void NewsManager::MovePrevious() {}
void NewsManager::ResetIndex() {}
void NewsManager::Read(int) {}
void NewsManager::calcTotalRead() {}
void NewsManager::Act(const std::string&) {}
void NewsManager::GotoStory(int) {}
void NewsManager::GotoFacebookPage() {}
void NewsManager::CloseNews() {}
void NewsManager::CloseNews(Item&) {}
