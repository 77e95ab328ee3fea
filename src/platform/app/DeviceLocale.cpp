/*
 * Sets the language and then the number signs, in two passes: first from a translated example,
 * then from the system's numeric locale. The second overwrites the first, so their order decides
 * who wins.
 */
#include "platform/app/DeviceLocale.h"

#include <SDL.h>
#include <langinfo.h>
#include <locale.h>

#include <memory>

#include "platform/data/Locales.h"
#include "platform/data/StringTables.h"
#include "platform/text/Culture.h"

namespace {

void SelectLanguage() {
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), SDL_free);
    for (const SDL_Locale* each = preferred.get(); each && each->language; ++each) {
        Locales::Select(each->language);
        if (Locales::Selected().code == each->language) return;
    }
}

// As translators write it.
void SelectNumberFormat() {
    const std::string* example = StringTables::Find("String-General", "1,000.5");
    size_t zeros = example ? example->find("000") : std::string::npos;
    if (zeros == std::string::npos) return;
    // "1.000,5" has its zeros at 2: one character from 1 gives ".", and 7 - 2 - 4 = 1 character
    // from 5 gives ",". The lengths are computed because a separator can take several bytes.
    Culture::Device().thousands = example->substr(1, zeros - 1);
    Culture::Device().decimalPoint = example->substr(zeros + 3, example->size() - zeros - 4);
}

// As the device's owner has set it, who may know better than the language.
void SelectCulture() {
    locale_t settings = newlocale(LC_NUMERIC_MASK, "", nullptr);
    if (!settings) return;
    std::string thousands = nl_langinfo_l(THOUSEP, settings);
    // Without a thousands sign, as in the "C" locale, both signs of the pass before stay.
    if (!thousands.empty()) {  // else nothing was set
        Culture::Device().thousands = thousands;
        Culture::Device().decimalPoint = nl_langinfo_l(RADIXCHAR, settings);
    }
    // Only after both texts are copied, since they belong to the locale.
    freelocale(settings);
}

}  // namespace

void ApplyDeviceLocale() {
    SelectLanguage();
    SelectNumberFormat();
    SelectCulture();
}
