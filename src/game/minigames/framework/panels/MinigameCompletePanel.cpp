/*
 * Shows the results of a match and passes on the player's wish to leave or play again. SetOutcome
 * and ShowTrophy choose the look and set hasDoneWell, which the jingle reads one step after
 * OnEnable. SetResults replaces all rows and can be called repeatedly, since it corrects the
 * panel's height by the difference from the previous list. The buttons play their sound and then
 * call whatever was set as OnEventComplete or OnEventRestart.
 */
#include "game/minigames/framework/panels/MinigameCompletePanel.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "game/core/WorldUIEventId.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(MinigamePlayerResultItem)
REGISTER(MinigameCompletePanel)

void MinigamePlayerResultItem::SetPlayerInfo(const MinigameResult& p_result) {
    // Kept for OnUIClickPlayer, which sends it along with the preview event.
    user = p_result.user;
    lblRank->text = RankText(p_result.rank);
    lblName->text = WithoutMarks(p_result.user->name);
    lblScore->text = p_result.scoreText;
    medal->object().SetActive(p_result.rank > 0);
    // Ranks start at 1 and colours at index 0. With three colours, rank 2 takes index 1 and rank 5
    // is clamped to 3, which is index 2. Rank 0 is clamped to 1 so that the index stays valid,
    // although its medal is hidden. The list must hold at least one colour.
    medal->color = medalColors[static_cast<std::size_t>(std::clamp<int>(p_result.rank, 1, std::ssize(medalColors)) - 1)];
    arrow->SetActive(p_result.user->isMe);
}

void MinigamePlayerResultItem::OnUIClickPlayer() { EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, user); }

MatchOutcome MinigameCompletePanel::OutcomeOf(const std::vector<MinigameResult>& p_results) {
    const auto isFirst = [](const MinigameResult& p_result) { return p_result.rank == 1; };
    // A local player who is missing from the results has lost, just like one with a lower rank. If
    // two rows have rank 1 and one of them is local, the count below is 2 and the outcome a draw.
    if (std::ranges::none_of(p_results, [&](const auto& p_result) { return isFirst(p_result) && p_result.user->isMe; })) return MatchOutcome::LOSS;
    return std::ranges::count_if(p_results, isFirst) == 1 ? MatchOutcome::WIN : MatchOutcome::DRAW;
}

// Some games fill the panel in only after they have shown it, so the jingle waits for the outcome.
void MinigameCompletePanel::OnEnable() {
    constexpr float GUARD_SECONDS = 1;
    StatusBanner::isAtBottom = true;
    guard->SetActive(true);
    CallLater(GUARD_SECONDS, Call<&MinigameCompletePanel::HideGuard>(this));
    Audio::Play(sounds.results);
    CallLater(0, Call<&MinigameCompletePanel::PlayJingle>(this));
}

void MinigameCompletePanel::SetOutcome(MatchOutcome p_outcome, const std::string& p_message) {
    // The titles stand in the order of MatchOutcome: win, draw, loss.
    const EnumTable<MatchOutcome, std::string> titles({"YOU WIN!", "IT'S A DRAW!", lossTitle});
    lblTitle->text = titles[p_outcome];
    lblMessage->text = p_message;
    // A draw sounds like a success but does not look like one: it gets the winner's jingle
    // together with otherLook.
    hasDoneWell = p_outcome != MatchOutcome::LOSS;
    winLook->SetActive(p_outcome == MatchOutcome::WIN);
    otherLook->SetActive(p_outcome != MatchOutcome::WIN);
}

void MinigameCompletePanel::ShowTrophy(int p_rank) {
    // With three colours, ranks 1 to 3 use the indices 0 to 2, while 0 and 4 show otherLook and
    // leave the trophy's colour alone.
    hasDoneWell = p_rank > 0 && p_rank <= std::ssize(trophyColors);
    winLook->SetActive(hasDoneWell);
    otherLook->SetActive(!hasDoneWell);
    if (hasDoneWell) trophy->color = trophyColors[static_cast<std::size_t>(p_rank) - 1];
}

void MinigameCompletePanel::SetResults(const std::vector<MinigameResult>& p_results, bool p_animate, std::optional<std::size_t> p_winners) {
    constexpr float TALLEST = 1040, RIM = 88;  // on a screen 1080 high: the tallest panel, and the part of it above the window
    constexpr float OUTSIDE = -1500, SECONDS_PER_ROW = 0.1f, BANNER_HEIGHT = 64;
    rowContainer->DestroyChildren();
    rankingSlots.clear();
    float bottom = 0;
    // Puts a copy below everything added so far and moves `bottom` down by its height. The slide
    // takes 0.1 s for each player row that already exists, so the first row stands still, the
    // third arrives after 0.2 s, and a banner moves in step with the row beneath it.
    const auto add = [&](SceneObject& p_template, float p_height) -> SceneObject& {
        SceneObject& row = p_template.Instantiate(*rowContainer);
        const Vector3 place{0, -bottom, 0};
        const float seconds = SECONDS_PER_ROW * static_cast<float>(rankingSlots.size());
        row.SetLocalPosition(place);
        if (p_animate && seconds > 0) LTweenPosition::Play(&row, {.from = {OUTSIDE, place.y, 0}, .to = place, .time = seconds});
        row.SetActive(true);
        bottom += p_height;
        return row;
    };
    // Copied because leavers may be appended. Those who are in p_results already are not listed
    // twice.
    std::vector<MinigameResult> rows = p_results;
    if (const auto handler = GameGateway::gameHandler)  // whoever has left before the end has no place, but can still be blocked
        for (const Shared<UserData>& leaver : handler->leavers)
            if (!Contains(p_results, leaver, &MinigameResult::user)) rows.push_back({leaver, 0, "left"});
    for (const MinigameResult& result : rows) {
        // Without p_winners both comparisons are false and no banner appears. With 2 winners among
        // 5 rows, one banner stands above the first row and the other above the third. With 0
        // winners there is only the losers' banner.
        if (p_winners > 0u && rankingSlots.empty()) add(*winnersBanner, BANNER_HEIGHT);
        if (p_winners == rankingSlots.size()) add(*losersBanner, BANNER_HEIGHT);
        rankingSlots.emplace_back(add(*rowTemplate, rowHeight).Get<MinigamePlayerResultItem>())->SetPlayerInfo(result);
    }
    float& height = container->Get<Widget>()->size.y;
    // Only the change in the list's height is added, so repeated calls do not pile up. Three rows
    // of 88 first add 264, and a later list of four adds another 88.
    height += bottom - std::exchange(listHeight, bottom);
    // Shrinks a panel that is too tall and never enlarges one. A height of 1124 makes 1300 with
    // both rims, which gives a scale of 0.8.
    object().SetLocalScale(Vector3::ONE * std::min(1.f, TALLEST / (height + 2 * RIM)));
    Arrange(*container);  // a panel that is still hidden does not notice that it has grown
}

void MinigameCompletePanel::OnUIClickComplete() {
    Audio::Play(sounds.select);
    OnEventComplete();
}

void MinigameCompletePanel::OnUIClickRestart() {
    Audio::Play(sounds.restart);
    OnEventRestart();
}

}  // namespace game
