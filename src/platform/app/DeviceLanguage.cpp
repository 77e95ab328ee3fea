/*
 * Takes the game's language and its number signs from the system's settings. The preferred
 * languages are tried in order until one is selected under its own code, and the separators follow
 * the numeric locale if it has one for thousands.
 */
#include "platform/app/DeviceLanguage.h"

#include <SDL.h>
#include <langinfo.h>
#include <locale.h>

#include <memory>

#include "platform/data/Locales.h"
#include "platform/text/Culture.h"

namespace {

void SelectLanguage() {
    // The list is a single allocation that ends with an entry without a language.
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), SDL_free);
    for (const SDL_Locale* each = preferred.get(); each && each->language; ++each) {
        Locales::Select(each->language);
        if (Locales::Selected().code == each->language) return;
    }
}

void SelectCulture() {
    locale_t settings = newlocale(LC_NUMERIC_MASK, "", nullptr);
    if (!settings) return;
    std::string thousands = nl_langinfo_l(THOUSEP, settings);
    if (!thousands.empty()) {  // else nothing was set
        Culture::Device().thousands = thousands;
        Culture::Device().decimalPoint = nl_langinfo_l(RADIXCHAR, settings);
    }
    freelocale(settings);
}

}  // namespace

void SpeakAsTheDevice() {
    SelectLanguage();
    SelectCulture();
}
