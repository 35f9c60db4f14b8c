#pragma once

namespace brisklane {

struct ContinueOffer;

struct ContinueResponse {
    const char* choice;  // "none", "coins", "ad" or "qzp_iap"
    bool continued;
};

void ReportOffer(const ContinueOffer& offer, bool withAd);
void ReportResponse(const ContinueOffer& offer, bool withAd, ContinueResponse response);

}  // namespace brisklane
