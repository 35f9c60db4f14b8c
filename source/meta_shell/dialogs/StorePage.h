#pragma once

namespace brisklane {

void OpenStorePage();

}  // namespace brisklane
