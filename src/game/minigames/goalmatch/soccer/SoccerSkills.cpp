#include "game/minigames/goalmatch/soccer/SoccerSkills.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/ui/tweens/LTweens.h"

namespace game::goalmatch {

REGISTER(SoccerSkillsVO)
REGISTER(BaseSkillEffect)
REGISTER(EffectBarrier)
REGISTER(EffectStunDisc)
REGISTER(EffectSwapDisc)
REGISTER(BaseCharacterSkills)
REGISTER(SkillBarrier)
REGISTER(SkillStunDisc)
REGISTER(SkillSuperKick)
REGISTER(SkillSwapDisc)
REGISTER(SkillTeleportDisc)

// ---- Objects that a skill sends out

void BaseSkillEffect::Begin(SoccerPlayerBaseController& p_owner, int p_skill) {
    owner = &p_owner;
    syncTransform = &SoccerSyncTransform::Sync(object(), *p_owner.userData, ToText(p_skill));
}

// While the connection is down, the opponents stand still on this screen, and cannot be hit.
void BaseSkillEffect::OnContactBegin(SceneObject& p_other) {
    if (!isSender() || SFSManager::handlerConnection().isLineDown()) return;
    const Ref<SoccerPlayerBaseController> player = p_other.Get<SoccerPlayerBaseController>();
    if (player && player->playerTeam == owner->opposingTeam) MeetOpponent(*player);
}

// Only the first hit counts, as some objects stay for a moment.
void BaseSkillEffect::MeetOpponent(SoccerPlayerBaseController& p_player) { std::exchange(OnHit, nullptr)(p_player); }

void EffectStunDisc::OnCollisionBegin(const Collision& p_collision) {
    const bool isWall = p_collision.otherObject.layer == LAYER_DEFAULT && !p_collision.otherObject.Get<RigidBody>();
    if (!isSender() || !isWall || ++bounceCount < 2) return;
    OnLost();
    object().Destroy();
}

// ---- The skills

void BaseCharacterSkills::SetValues(SoccerPlayerBaseController& p_player) {
    playerController = &p_player;
    aimDisplay->object().SetActive(false);
    const Ref<BaseCharacterSkills> first = p_player.FindSkill(skillID);
    if (first == this) aimDisplay->AddSyncTransform(*p_player.userData, Text(skillID, "_aim"));
    else aimDisplay = first->aimDisplay;  // a player with the same skill in both slots aims both with one arrow
}

SceneObject& BaseCharacterSkills::SendOut(float p_ahead, float p_height, float p_seconds) {
    if (const Ref<SceneObject> last = LetGo()) last->Destroy();  // each skill has one at most, whatever others send
    const SceneObject& player = playerController->object();
    SceneObject& sent = skillTemplate->Instantiate(player.position() + player.forward() * p_ahead + Vector3::UP * p_height, player.rotation());
    sent.Get<BaseSkillEffect>()->Begin(*playerController, skillID);
    sent.Destroy(p_seconds);
    skillObj = &sent;
    return sent;
}

void BaseCharacterSkills::EndSkill(float p_seconds) {
    if (skillObj) skillObj->Destroy(p_seconds);
}

Ref<SceneObject> BaseCharacterSkills::LetGo() {
    const Ref<SceneObject> sent = std::exchange(skillObj, nullptr);
    if (sent) sent->Get<BaseSkillEffect>()->syncTransform->CallDestroy();  // or it would end the channel of the next object, which has the same id
    return sent;
}

void BaseCharacterSkills::Fly(SceneObject& p_disc, float p_distance, const Callback<void()>& p_onArrival) const {
    const SceneObject& player = playerController->object();
    const Vector3 from{player.position().x, p_disc.position().y, player.position().z}, to = from + player.forward() * p_distance;
    const auto arrive = [p_onArrival](LTweenBase&) { p_onArrival(); };
    if (isMine()) LTweenPosition::PlayWorldPos(&p_disc, {.from = from, .to = to, .time = duration, .onComplete = {this, arrive}});
}

void SkillBarrier::InstantiateSkill() {
    if (earlier) earlier->Destroy();
    earlier = LetGo();
    SendOut(2, 0, duration);
    Audio::Play("dari_soccer_useskill_barrier", &playerController->object());
}

void SkillStunDisc::InstantiateSkill() {
    const Ref<EffectStunDisc> disc = SendOut(1, 1, duration).Get<EffectStunDisc>();
    disc->OnHit = Call<&SkillStunDisc::EffectOnDiscHit>(this);
    disc->OnLost = {this, [this] { OnDiscLost(*playerController); }};
    disc->rb->isKinematic = !isMine();
    disc->rb->AddOwnForce({0, 0, force}, ForceMode::IMPULSE);
    Audio::Play("dari_soccer_useskill_stundisc", &playerController->object());
}

void SkillStunDisc::EffectOnDiscHit(SoccerPlayerBaseController& p_target) {
    constexpr float STUN_SECONDS = 2;
    OnDiscHit(*playerController, p_target, STUN_SECONDS);
}

void SkillSuperKick::InstantiateSkill() {
    constexpr float FORCE = 30;
    Audio::Play("dari_soccer_useskill_superkick", &playerController->object());
    if (isMine()) OnSuperKick(*playerController, FORCE);
}

void SkillSwapDisc::InstantiateSkill() {
    SceneObject& disc = SendOut(2, 1, duration + 0.5f);
    disc.Get<EffectSwapDisc>()->OnHit = Call<&SkillSwapDisc::SwapPosition>(this);
    Fly(disc, distance);
}

// ---- The teleport disc takes its player along when it arrives, or at the edge of the pitch.

void SkillTeleportDisc::InstantiateSkill() {
    isFlying = true;
    Fly(SendOut(1, 0.3f, duration + 0.5f), distance, Call<&SkillTeleportDisc::Arrive>(this));
    Audio::Play("dari_soccer_useskill_teleport", &playerController->object());
}

void SkillTeleportDisc::OnFrame() {
    constexpr float HALF_LENGTH = 17.5f, HALF_WIDTH = 13.1f;  // metres, of the pitch
    if (!skillObj) return;
    const Vector3 place = skillObj->position();
    if (std::abs(place.x) <= HALF_LENGTH && std::abs(place.z) <= HALF_WIDTH) return;
    if (isMine()) {
        skillObj->Get<BaseSkillEffect>()->syncTransform->ForceSyncData();  // it also ends here for the others
        Arrive();
    }
    EndSkill();
}

void SkillTeleportDisc::Arrive() {
    if (!std::exchange(isFlying, false)) return;
    playerController->MoveTo(skillObj->position().flat());
    OnTeleportEnd(*playerController);
}

}  // namespace game::goalmatch
