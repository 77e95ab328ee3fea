/*
 * Rebuilds the text from the last 32 log entries at every update, and sets it only when it
 * differs.
 */
#include "devtools/LogWindow.h"

#include "platform/base/Log.h"

REGISTER_CLASS(LogWindow)

void LogWindow::Update() {
    constexpr size_t shownLines = 32;
    std::vector<Log::Entry> entries = Log::Entries();
    std::string text;
    // Of 40 entries it starts at 8, of 10 at 0; without min the unsigned subtraction would wrap
    // around.
    for (size_t i = entries.size() - std::min(shownLines, entries.size()); i < entries.size(); ++i)
        text += entries[i].text + '\n';
    if (text != textLog->GetText()) textLog->SetText(text);
}
