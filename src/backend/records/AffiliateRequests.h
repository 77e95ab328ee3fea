#pragma once

#include "backend/APITools.h"

// Players who bring others, and the campaigns that brought this one.

struct TrackInstallRequest : AbstractAPIRequestBody {
    TrackInstallRequest() : AbstractAPIRequestBody("Affiliate", "trackInstall") {}
    std::string UserId;
    std::string Source;  // of the campaign
    std::string Medium;
    FIELDS(UserId, Source, Medium)
};

// A purchase with real money.
struct ConversionRequest : AbstractAPIRequestBody {
    ConversionRequest() : AbstractAPIRequestBody("Affiliate", "conversion") {}
    std::string UserId;
    std::string OrderId;
    double Amount = 0;  // the affiliate's part
    std::string Currency;
    FIELDS(UserId, OrderId, Amount, Currency)
};

// An affiliate account as the tracking service describes it, with that service's names.
struct AffiliateData {
    struct ReferralLink {
        std::string link, asset_id, source_id;
        FIELDS(link, asset_id, source_id)
    };
    struct Company {
        std::string name, description;
        FIELDS(name, description)
    };
    struct Country {
        std::string code, name;
        FIELDS(code, name)
    };
    struct Address {
        std::string address, address_two, postal_code, city, state;
        Country country;
        FIELDS(address, address_two, postal_code, city, state, country)
    };
    struct Balances {
        double IDR = 0, USD = 0;
        FIELDS(IDR, USD)
    };

    std::string email;
    std::string created_at, parent_id, affiliate_group_id;
    ReferralLink referral_link;
    std::string applied_at;
    bool approved = false;
    std::string coupon;
    std::string id;
    std::string firstname, lastname;
    Company company;
    Address address;
    Balances balances;

    // The service also sends a password, which the game does not take in.
    FIELDS(email, created_at, parent_id, affiliate_group_id, referral_link, applied_at, approved, coupon, id,
           firstname, lastname, company, address, balances)
};

struct AffiliateDataRequest : AbstractAPIRequestBody {
    AffiliateDataRequest() : AbstractAPIRequestBody("Affiliate", "affiliateData") {}
    std::string Email;
    FIELDS(Email)
};
struct AffiliateDataResponse : AffiliateData {};

struct RegisterAffiliateRequest : AbstractAPIRequestBody {
    RegisterAffiliateRequest() : AbstractAPIRequestBody("Affiliate", "register") {}
    std::string UserId, FirstName, LastName, Email;
    FIELDS(UserId, FirstName, LastName, Email)
};
struct RegisterAffiliateResponse : AffiliateData {};
