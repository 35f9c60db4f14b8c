/*
 * Keeps a piece's type and colour in step with its image, its square and the board's activity. The
 * setters change the data first and then call Show, which does nothing without a look, so the same
 * calls work on a board that isn't rendered. A change of type waits in nextType until a routine
 * finds that the piece has appeared.
 */
#include "board/pieces/Item.h"

#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/features/SpecialItems.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(Item);

Item::Item() = default;
Item::~Item() = default;

void Item::Destroyed() {
    SetDestroying(false);
    LeaveSquare();
}

void Item::LeaveSquare() {
    // The square may hold a newer piece by now, and that one must stay.
    if (square && square->item == this) square->SetItem(nullptr);
}

void Item::CreateLook() {
    const WeakRef<SceneObject> image = CreateFromTemplate("board/piece", &Object());
    look = image ? image->Get<PieceLook>() : nullptr;
    Show();
}

void Item::Show() {
    if (!look) return;
    look->Show(currentType, COLOR);
    Level().specials->Show(*this);
}
void Item::SetVisible(bool on) {
    if (look) look->SetVisible(on);
}

void Item::SetColor(int color) {
    COLOR = color;
    Show();
}

void Item::SetFromSaveCode(int code) {
    const TypeAndColor saved = GetTypeAndColorFromSaveCode(code);
    currentType = static_cast<ItemsTypes>(saved.type);
    SetColor(saved.color);
}

Routine Item::GenRandomSprite() {
    const int color = Random::Effects().Range(0, maxColors);
    co_await NextFrame();
    if (look) look->Show(ItemsTypes::NONE, color);
}

void Item::ChangeType(bool allowDetonationInCurrFall, bool pregameBoost) {
    // Without its last hit, the square no longer counts as hit in this step of the cascade.
    if (allowDetonationInCurrFall && square) square->ClearLastHitMoveID();
    FixedTime::Start(&Object(), ChangeTypeCor(pregameBoost));
}

Routine Item::ChangeTypeCor(bool pregameBoost) {
    if (const PowerupKind* powerup = FindPowerup(nextType)) {
        if (look) look->Play(pregameBoost ? "pregameBoostAppearing" : "appear");
        SoundBase::PlayOneShot(powerup->appearSound, 1);
    }
    while (!appeared) co_await NextFrame();
    // The wait may have taken several frames, so nextType is read again. If another routine has
    // carried out the change meanwhile, it has left NONE here, and this one ends without an
    // effect.
    if (nextType == ItemsTypes::NONE) co_return;
    currentType = std::exchange(nextType, ItemsTypes::NONE);
    Show();
}

void Item::SetDestroying(bool on) {
    // Repeated calls with the same value change nothing, so a piece holds at most one Busy at a
    // time.
    if (destroying == on) return;
    destroying = on;
    if (on)
        destruction.emplace(*Level().activity, Work::Destruction, "a piece breaks");
    else
        destruction.reset();
}

void Item::DestroyImmediate() { Object().Destroy(); }

}  // namespace brisklane
