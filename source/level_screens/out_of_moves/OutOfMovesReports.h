#pragma once

namespace brisklane {

struct ContinueOffer;

struct ContinueAnswer {
    const char* choice;  // "none", "coins", "ad" or "qzp_iap"
    bool continued;
};

void ReportOffer(const ContinueOffer& offer, bool withAd);
void ReportAnswer(const ContinueOffer& offer, bool withAd, ContinueAnswer answer);

}  // namespace brisklane
