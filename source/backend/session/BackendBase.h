#pragma once

#include "backend/session/BackendSession.h"
#include "engine/scene/Component.h"

namespace brisklane {

// A client of the game's backend. All of them stand on the object of the QuvoBackendService and keep nothing but the
// session.
class BackendBase : public Component {
public:
    void Wake() override;

protected:
    static BackendSession& Session() { return BackendSession::Instance(); }
};
BOOST_DESCRIBE_STRUCT(BackendBase, (Component), ())

}  // namespace brisklane
