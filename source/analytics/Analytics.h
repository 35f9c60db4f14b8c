#pragma once

namespace brisklane {

// Starts the event pipeline and the app platform, and reports the events of lower layers. Call this once, when the
// first scene is loaded.
void StartAnalytics();

}  // namespace brisklane
