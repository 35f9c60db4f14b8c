// The requests that ask services to delete a player's data, and their replies about the progress.
#pragma once

#include <boost/describe/class.hpp>
#include <optional>

#include "engine/core/DateTime.h"
#include "engine/core/Json.h"

namespace brisklane {

struct DeleteDataRequest {
    std::string Idfa;
    std::string Gaid;

    // Each pair holds the member's name, then its key in the JSON text.
    static constexpr engine::JsonKey jsonKeys[] = {{"Idfa", "idfa"}, {"Gaid", "gaid"}};
};
BOOST_DESCRIBE_STRUCT(DeleteDataRequest, (), (Idfa, Gaid))

struct DataProcessingJob {
    int Kind = 0;
    int State = 0;
    std::string Url;
    engine::DateTime createdAt;
    engine::DateTime endedAt;

    // Compares all five fields, so a job that differs only in `State` or a date counts as changed.
    bool operator==(const DataProcessingJob&) const = default;
    // The dates reverse the case pattern of the others: `Kind` pairs with "kind", but `createdAt`
    // with "CreatedAt".
    static constexpr engine::JsonKey jsonKeys[] = {
        {"Kind", "kind"}, {"State", "state"}, {"Url", "url"}, {"createdAt", "CreatedAt"}, {"endedAt", "EndedAt"}};
};
BOOST_DESCRIBE_STRUCT(DataProcessingJob, (), (Kind, State, Url, createdAt, endedAt))

struct DataProcessingResponse {
    // A reply counts as unsuccessful until this is set.
    bool IsSuccess = false;
    int StatusCode = 0;
    std::string RawResponse;
    std::optional<DataProcessingJob> Job;

    static constexpr engine::JsonKey jsonKeys[] = {{"Job", "job"}};
};
BOOST_DESCRIBE_STRUCT(DataProcessingResponse, (), (IsSuccess, StatusCode, RawResponse, Job))

}  // namespace brisklane
