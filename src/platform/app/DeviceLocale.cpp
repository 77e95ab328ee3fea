#include "platform/app/DeviceLocale.h"

#include <SDL.h>
#include <langinfo.h>
#include <locale.h>

#include <memory>

#include "platform/data/Locales.h"
#include "platform/text/Culture.h"

namespace {

void SelectLanguage() {
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), SDL_free);
    for (const SDL_Locale* each = preferred.get(); each && each->language; ++each) {
        Locales::Select(each->language);
        if (Locales::Selected().code == each->language) return;
    }
}

struct NumberFormat {
    const char *language, *thousands, *decimalPoint;
};
constexpr NumberFormat numberFormats[] = {{"en", ",", "."}, {"de", ".", ","}, {"fr", "\u00A0", ","}};

void SelectNumberFormat(std::string_view language) {
    for (const NumberFormat& format : numberFormats)
        if (format.language == language) {
            Culture::Device().thousands = format.thousands;
            Culture::Device().decimalPoint = format.decimalPoint;
        }
}

// As the device's owner has set it, who may know better than the language.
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

void ApplyDeviceLocale() {
    SelectLanguage();
    SelectNumberFormat(Locales::Selected().code);
    SelectCulture();
}
