#pragma once

namespace brisklane {

struct ContinueOffer;

// How the player answered an offer to go on.
struct ContinueAnswer {
    const char* choice;  // "none", "coins", "ad" or "qzp_iap"
    bool continued;
};

void ReportOffer(const ContinueOffer& offer, bool withAd);
void ReportAnswer(const ContinueOffer& offer, bool withAd, ContinueAnswer answer);

}  // namespace brisklane
