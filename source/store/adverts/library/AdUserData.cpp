#include "store/adverts/library/AdUserData.h"

namespace brisklane {

Value::Map AdUserData::AllCustomParameters() const {
    Value::Map all = ClientCustomParameters;
    all.Set("consentGiven", ConsentGiven() ? "true" : "false");
    return all;
}

bool AdUserData::Validate(const Log& logger) const {
    bool isValid = true;
    const auto demand = [&](bool holds, std::string_view complaint) {
        if (!holds) logger.Error(complaint);
        isValid &= holds;
    };
    demand(!UserId.empty(), "UserId cannot be empty or null");
    demand(Level >= 0, "Level cannot be less than 0");
    demand(Age >= MinimumAge && Age <= MaximumAge, Format("Age must be between {0} and {1}", MinimumAge, MaximumAge));
    demand(NumberOfIAPs >= 0, "NumberOfIAPs cannot be less than 0");
    return isValid;
}

}  // namespace brisklane
