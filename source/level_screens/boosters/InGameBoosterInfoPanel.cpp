/*
 * Follows the level's selected tool in each frame and fades two things separately: the panel with
 * the explanation and the dark cover. Update polls Boosters and calls SetupInfo when another tool
 * is selected, so the level doesn't have to notify the panel.
 */
#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "board/interfaces/LevelTutorial.h"
#include "engine/core/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/BoostType.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

// Explains the selected tool. The panel covers the goals, and everything except the board and the tool's button gets
// dark.
class InGameBoosterInfoPanel : public Component {
public:
    WeakRef<TextBrisklane> nameText;
    WeakRef<TextBrisklane> infoMsg;
    WeakRef<Image> icon;
    WeakRef<CanvasGroup> panel;
    // Drawn behind the board, and as large as the view.
    WeakRef<SpriteRenderer> cover;

    void SetupInfo(BoostType kind);
    void Update() override;

private:
    // Keeps the last tool after it is put back, so its text stays readable while the panel fades
    // out.
    BoostType shown = BoostType::None;
    float coverFade = 0;
};
BOOST_DESCRIBE_STRUCT(InGameBoosterInfoPanel, (Component), (nameText, infoMsg, icon, panel, cover))

DESCRIBE_COMPONENT(InGameBoosterInfoPanel);

constexpr float boosterVFXPeriod = 0.25f;  // seconds
constexpr float coverAlpha = 0.62f;

void InGameBoosterInfoPanel::SetupInfo(BoostType kind) {
    // Set even if the lookup fails, or Update would search for the same tool again in every frame.
    shown = kind;
    const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(kind);
    if (!booster) return;
    nameText->SetStringId(booster->Title);
    infoMsg->SetStringId(booster->Tooltip);
    icon->sprite = booster->SpritePathInGame;
}

void InGameBoosterInfoPanel::Update() {
    // Stay hidden during tutorials, which explain the tool themselves.
    const LevelManager* level = LevelTutorial::Get().IsStepPending() ? nullptr : LevelManager::Instance().Get();
    // During a tutorial step the level counts as missing, so both parts fade out.
    const bool locked = level && level->boosters->AreBoostsLocked();
    const BoostType aimed = level ? level->boosters->ActivatedBoost() : BoostType::None;
    if (aimed != BoostType::None && shown != aimed) SetupInfo(aimed);
    const float step = Clock::FrameTime() / boosterVFXPeriod;
    const auto fade = [step](float& part, bool in) { part = std::clamp(part + (in ? step : -step), 0.0f, 1.0f); };
    fade(panel->alpha, locked && aimed != BoostType::None);
    // Needs no selected tool: if boosts are still locked after the selection ends, the panel goes
    // but the cover stays.
    fade(coverFade, locked);
    panel->Object().SetActive(panel->alpha > 0);
    cover->Object().SetActive(coverFade > 0);
    // The fade runs from 0 to 1 and is scaled here: halfway, at 0.5, the cover's alpha is 0.31.
    cover->color.a = coverAlpha * coverFade;
    if (const Camera* camera = Camera::Main()) {
        const Rect view = camera->View();
        SceneObject& object = cover->Object();
        object.SetWorldPosition(view.Center());
        // The size is in the cover's own units, so both corners of the view are converted first.
        // At a scale of 2, a view 10 units wide needs a size of 5.
        cover->size = object.ToLocal({view.Right(), view.Top()}) - object.ToLocal(view.position);
    }
}

}  // namespace brisklane
