/*
 * Lets the players of a band lobby choose instruments and holds back the start until each has one.
 * A choice lives in three places: the button, which shows who holds it within the local team; the
 * player's slot, which records what they chose; and a user variable, which carries it to the other
 * clients. OnUIClickInstrument writes all three for the local player, while TakeInstrumentOf reads
 * the variable and updates slot and button for the others. At the start, EventRoomStateReady reads
 * the variables once more, and the game then takes instruments and teams from here.
 */
#include "game/minigames/rhythm/band/BandGameLobbyPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "game/core/DbLog.h"
#include "game/minigames/rhythm/band/BandGamePlayerController.h"

namespace game::rhythm {

REGISTER(BandGameMultiplayerHandler)
REGISTER(BandGameSongAssigner)
REGISTER(BandGameMusicSelectPanel)
REGISTER(BandGameInstrumentSelect)
REGISTER(BandGameLobbyPlayerSlotUI)
REGISTER(BandGameLobbyListPlayerUI)
REGISTER(BandGameLobbyVO)
REGISTER(BandGameLobbyPanel)

// ---- Instruments

void BandGameInstrumentSelect::SetState(INSTRUMENT_STATE p_state) {
    constexpr float SELECTED_SCALE = 1.3f;
    current_state = p_state;
    const bool isSelected = p_state == INSTRUMENT_STATE::SELECTED, isTaken = p_state == INSTRUMENT_STATE::TAKEN;
    bgSprite->color = isSelected ? selectedColor : isTaken ? takenColor : freeColor;
    object().SetLocalScale(Vector3::ONE * (isSelected ? SELECTED_SCALE : 1.f));
    // Only a taken button is disabled. The selected one must stay clickable, because a second
    // click gives the instrument back.
    object().Get<Button>()->enabled = !isTaken;
}

bool BandGameInstrumentSelect::IsSelected() const {
    if (current_state == INSTRUMENT_STATE::TAKEN) DbLog::Log("THIS IS TAKEN");
    return current_state == INSTRUMENT_STATE::SELECTED;
}

void BandGameInstrumentSelect::Claim(const UserData& p_user) {
    // Does not look at an earlier holder, so the caller must pass a free button.
    PlayerUser = p_user.username;
    SetState(p_user.isMe ? INSTRUMENT_STATE::SELECTED : INSTRUMENT_STATE::TAKEN);
}

void BandGameInstrumentSelect::Reset() {
    // An empty PlayerUser is what marks a button as free for SetInstrumentState and
    // ChooseForPlayer.
    PlayerUser.clear();
    SetState(INSTRUMENT_STATE::UNSELECTED);
}

// ---- Players

void BandGameLobbyPlayerSlotUI::SetUser(const Shared<UserData>& p_user) {
    MinigameLobbyPlayerSlotUI::SetUser(p_user);
    Reset();
}

void BandGameLobbyPlayerSlotUI::SetInstrument(INSTRUMENT_TYPE p_instrument) {
    if (p_instrument == INSTRUMENT_TYPE::NONE && selected_Instrument != INSTRUMENT_TYPE::NONE) DbLog::Log("SLECTED NOTHING");
    selected_Instrument = p_instrument;
    // With NONE the sprite is only hidden and keeps its old name, so NamesOf is not asked about
    // NONE here.
    instrumentSprite->object().SetActive(p_instrument != INSTRUMENT_TYPE::NONE);
    if (p_instrument != INSTRUMENT_TYPE::NONE) instrumentSprite->spriteName = NamesOf(p_instrument).sprite;
}

Ref<BandGameLobbyPlayerSlotUI> BandGameLobbyListPlayerUI::GetSlot(const Shared<UserData>& p_user) const {
    // playId counts from 1 and the slots from 0, so playId 3 gives slots[2]. Null users and ids
    // out of range give null, which callers have to check.
    const bool hasSlot = p_user && p_user->playId >= 1 && p_user->playId <= std::ssize(slots);
    return hasSlot ? slots[static_cast<std::size_t>(p_user->playId - 1)].As<BandGameLobbyPlayerSlotUI>() : nullptr;
}

bool BandGameLobbyListPlayerUI::CheckInstrumentReady() const {
    return std::ranges::none_of(slots, [](const Ref<MinigameLobbyPlayerSlotUI>& p_slot) {
        // Slots without a user do not hold up the start.
        return p_slot->userData && p_slot.As<BandGameLobbyPlayerSlotUI>()->selected_Instrument == INSTRUMENT_TYPE::NONE;
    });
}

void BandGameLobbyListPlayerUI::ShowTeams(const BandGameMultiplayerGameModeVO& p_mode) {
    // Colours are given by team number, so a mode with another number of teams than teamColors
    // leaves the slots as they are.
    if (p_mode.teams.size() != teamColors.size()) return;
    // slotIndex counts from 0 and player ids from 1. FindTeam returns 0 for a player without a
    // team, whose slot keeps its colour.
    for (const Ref<MinigameLobbyPlayerSlotUI>& slot : slots)
        if (const int team = p_mode.FindTeam(slot->slotIndex + 1))
            slot->lblLevel->object().parent()->Get<Sprite>()->color = teamColors[static_cast<std::size_t>(team - 1)];
}

// ---- The lobby

void BandGameLobbyPanel::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    RhythmLobbyPanel::Init(p_controller, p_handler);
    for (const Ref<BandGameInstrumentSelect>& button : instrumentSelection)
        button->OnSelectInstrument = Call<&BandGameLobbyPanel::OnUIClickInstrument>(this);
}

void BandGameLobbyPanel::SetDetails(const Shared<MinigameModeVO>& p_mode) {
    RhythmLobbyPanel::SetDetails(p_mode);
    // Stays hidden until InitPlayersInstruments shows it. EventUserIsReady takes the hidden state
    // to mean that nothing has been offered yet.
    InstrumentSelectionContainer->SetActive(false);
    if (bandMode()) list().ShowTeams(*bandMode());
}

void BandGameLobbyPanel::CallDestroy() {
    // The variables can be removed only while there is a handler and the player is still in a
    // room.
    if (gatewayHandler && gatewayHandler->isJoinedRoom) ForgetInstrument();
    RhythmLobbyPanel::CallDestroy();
}

// Removes the player's instrument variables, which would otherwise still count in the next lobby.
void BandGameLobbyPanel::ForgetInstrument() {
    for (const std::string_view variable : {BandGameMultiplayerHandler::PLAYER_INSTRUMENT, BandGameMultiplayerHandler::OWN_INSTRUMENT})
        gatewayHandler->UpdateUserVariable(variable, {});
}

INSTRUMENT_TYPE BandGameLobbyPanel::GetInstrumentType() const {
    if (selectedInstrument != INSTRUMENT_TYPE::NONE) return selectedInstrument;
    DbLog::Log("NOTHING IS SELECTED");
    // GetPlayerInstrumentID falls back to the same instrument, so the player's own client and the
    // others agree on somebody who chose nothing.
    return INSTRUMENT_TYPE::BASS;
}

INSTRUMENT_TYPE BandGameLobbyPanel::GetPlayerInstrumentID(const Shared<UserData>& p_user) const {
    const auto slot = list().GetSlot(p_user);
    return slot && slot->selected_Instrument != INSTRUMENT_TYPE::NONE ? slot->selected_Instrument : INSTRUMENT_TYPE::BASS;
}

int BandGameLobbyPanel::GetTeamNumber(const Shared<UserData>& p_user) const {
    const auto slot = list().GetSlot(p_user);
    return slot ? slot->teamNumber : 0;
}

// ---- Who is there

void BandGameLobbyPanel::EventUserEnterRoom(const Shared<UserData>& p_user) {
    // The team is set first, so that it is known when the base class handles the arrival.
    SetPlayerTeam(p_user);
    RhythmLobbyPanel::EventUserEnterRoom(p_user);
}

void BandGameLobbyPanel::SetPlayerTeam(const Shared<UserData>& p_user) {
    const auto slot = list().GetSlot(p_user);
    if (!slot || !bandMode()) return;
    slot->teamNumber = bandMode()->FindTeam(p_user->playId);
    // The panel's own teamNumber is the local player's team, by which SetLobbySettings picks the
    // instruments to offer.
    if (p_user->isMe) teamNumber = slot->teamNumber;
    DbLog::Log(Text(p_user->name, " is Team ", slot->teamNumber));
}

void BandGameLobbyPanel::EventUserExitRoom(const Shared<UserData>& p_user) {
    // NONE matches no claim and so only releases what the leaving player held, for each client
    // that remains.
    SetInstrumentState(INSTRUMENT_TYPE::NONE, *p_user);
    RhythmLobbyPanel::EventUserExitRoom(p_user);
    if (!p_user->isMe) return;
    ForgetInstrument();
    InstrumentSelectionContainer->SetActive(false);  // the next lobby offers the instruments of the player's new team
}

// The event comes again when somebody leaves, but the instruments are offered only once.
void BandGameLobbyPanel::EventUserIsReady(const Shared<UserData>& p_user) {
    constexpr float SETTLING = 0.2f;
    RhythmLobbyPanel::EventUserIsReady(p_user);
    // The short delay lets the arrival settle before the variables of the others are read. Only
    // the local player's own event counts, and only before the start.
    if (gatewayHandler && !gatewayHandler->isRoomStateReady && p_user->isMe && !InstrumentSelectionContainer->isActiveSelf())
        CallLater(SETTLING, Call<&BandGameLobbyPanel::InitPlayersInstruments>(this));
}

// Everybody plays what the server knew at the start, so that all clients agree on it. Somebody may just have joined, or chosen another instrument.
void BandGameLobbyPanel::EventRoomStateReady() {
    // The slots are refreshed before selectedInstrument is read from one of them. If the player
    // has just clicked drums but the variable still says guitar, guitar is played.
    for (const Shared<UserData>& user : gatewayHandler->players()) TakeInstrumentOf(user);
    selectedInstrument = GetPlayerInstrumentID(gatewayHandler->mainPlayer);
    RhythmLobbyPanel::EventRoomStateReady();
}

// Shows the instruments that the others claimed before the local player joined.
void BandGameLobbyPanel::InitPlayersInstruments() {
    // The order matters: the container must be active for ChooseOnlyInstrument to count its
    // buttons, and the buttons must be free before the others' claims are entered.
    SetLobbySettings();
    for (const Ref<BandGameInstrumentSelect>& button : instrumentSelection) button->Reset();
    for (const Shared<UserData>& user : gatewayHandler->players())
        if (!user->isMe) TakeInstrumentOf(user);
    ChooseOnlyInstrument();
}

// Chooses the instrument if only one is offered, as for a soloist.
void BandGameLobbyPanel::ChooseOnlyInstrument() {
    const auto isOffered = [](const Ref<BandGameInstrumentSelect>& p_button) { return p_button->object().isActive(); };
    // A click toggles, but the buttons have just been reset, so this one selects. The count of 1
    // guarantees that find_if finds a button.
    if (std::ranges::count_if(instrumentSelection, isOffered) == 1) OnUIClickInstrument(**std::ranges::find_if(instrumentSelection, isOffered));
}

bool BandGameLobbyPanel::isUndecided() const {
    const auto slot = list().GetSlot(gatewayHandler->mainPlayer);
    // A player without a slot counts as decided and is not waited for.
    return slot && slot->selected_Instrument == INSTRUMENT_TYPE::NONE;
}

// The others cannot start before everybody has an instrument.
bool BandGameLobbyPanel::isAwaited() const { return RhythmLobbyPanel::isAwaited() || (gatewayHandler->totalPlayers > 1 && isUndecided()); }

void BandGameLobbyPanel::ChooseForPlayer() {
    if (!isUndecided()) return;
    // Takes the first button in the list that is both offered and free, exactly as if it had been
    // clicked. If there is none, the player stays undecided.
    for (const Ref<BandGameInstrumentSelect>& button : instrumentSelection)
        if (button->object().isActive() && button->PlayerUser.empty()) return OnUIClickInstrument(*button);
}

void BandGameLobbyPanel::SetLobbySettings() {
    InstrumentSelectionContainer->SetActive(true);
    // Teams count from 1, so team 2 reads teams[1]. Without a band mode or a team, the buttons
    // remain as they are.
    if (!bandMode() || teamNumber < 1) return;
    const auto& offered = bandMode()->teams[static_cast<std::size_t>(teamNumber - 1)].instrument;
    for (const Ref<BandGameInstrumentSelect>& button : instrumentSelection) button->object().SetActive(Contains(offered, button->instrumentID));
}

void BandGameLobbyPanel::EventUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed) {
    if (Contains(p_changed, BandGameMultiplayerHandler::PLAYER_INSTRUMENT)) TakeInstrumentOf(p_user);
}

void BandGameLobbyPanel::TakeInstrumentOf(const Shared<UserData>& p_user) {
    Value value = p_user->sfsUser->variables.Find(BandGameMultiplayerHandler::PLAYER_INSTRUMENT);
    if (value.isAbsent() && gatewayHandler->isGathering()) value = static_cast<int>(INSTRUMENT_TYPE::NONE);  // they had chosen it in another lobby
    const auto slot = list().GetSlot(p_user);
    // NONE is the highest valid number, and anything outside 0 to NONE is dropped before the cast.
    // A variable that is absent after the gathering also ends here, so the slot keeps its
    // instrument.
    if (!slot || !value.Is<int>() || value.As<int>() < 0 || value.As<int>() > static_cast<int>(INSTRUMENT_TYPE::NONE)) return;
    const auto instrument = static_cast<INSTRUMENT_TYPE>(value.As<int>());
    DbLog::Log(Text("User: ", p_user->name, "Instrument: ", value.As<int>()));
    // Buttons show the local team only, as the other team may hold the same instruments. The slot
    // below is set for everybody.
    if (CheckIfSameTeam(p_user)) SetInstrumentState(instrument, *p_user);
    // Recorded even if somebody else holds the button. Release later finds the player's wish here.
    slot->SetInstrument(instrument);
}

// ---- Claims. A player holds one button at most, and one that is taken stays with its holder. Two players who choose an instrument at once both keep
// it.

void BandGameLobbyPanel::SetInstrumentState(INSTRUMENT_TYPE p_instrument, const UserData& p_user) {
    const auto isFree = [&](const Ref<BandGameInstrumentSelect>& p_button) {
        return p_button->instrumentID == p_instrument && p_button->PlayerUser.empty();
    };
    const auto claimed = std::ranges::find_if(instrumentSelection, isFree);
    // A button that is already held, even by this same player, ends the call before anything is
    // released. A repeated message therefore changes nothing.
    if (claimed == instrumentSelection.end() && p_instrument != INSTRUMENT_TYPE::NONE) return;
    for (const Ref<BandGameInstrumentSelect>& button : instrumentSelection) {
        if (button->PlayerUser != p_user.username) continue;
        if (p_instrument == INSTRUMENT_TYPE::NONE) DbLog::Log("UNSELECTED");
        // The player's earlier button is freed before the new one is claimed, which keeps them to
        // one button.
        Release(*button);
    }
    if (claimed != instrumentSelection.end()) (*claimed)->Claim(p_user);
}

// Frees an instrument. If two had chosen it at once, it now belongs to the other one.
void BandGameLobbyPanel::Release(BandGameInstrumentSelect& p_button) {
    // Copied, because Reset clears PlayerUser and the name is still needed below.
    const std::string holder = p_button.PlayerUser;
    p_button.Reset();
    for (const Shared<UserData>& user : gatewayHandler->players()) {
        const auto slot = list().GetSlot(user);
        const bool isChosen = slot && slot->selected_Instrument == p_button.instrumentID;
        // Suppose Ann and Ben both chose drums and Ann holds the button. When she moves to bass,
        // Ben's slot still says drums, so he gets it. Ann must be excluded by name, since her slot
        // is updated only after this call.
        if (isChosen && user->username != holder && CheckIfSameTeam(user)) return SetInstrumentState(p_button.instrumentID, *user);
    }
}

void BandGameLobbyPanel::OnUIClickInstrument(BandGameInstrumentSelect& p_button) {
    // Instruments are fixed once the gathering is over, so late clicks do nothing.
    if (!gatewayHandler->isGathering()) return;
    // Read before SetInstrumentState, which changes the button's state. Clicking the held
    // instrument gives NONE.
    selectedInstrument = p_button.IsSelected() ? INSTRUMENT_TYPE::NONE : p_button.instrumentID;
    const Shared<UserData> me = gatewayHandler->mainPlayer;
    SetInstrumentState(selectedInstrument, *me);
    if (const auto slot = list().GetSlot(me)) slot->SetInstrument(selectedInstrument);
    if (selectedInstrument != INSTRUMENT_TYPE::NONE) Audio::Play(NamesOf(selectedInstrument).sound);
    // Giving an instrument back is sent as the number of NONE, not as a missing variable.
    gatewayHandler->UpdateUserVariable(BandGameMultiplayerHandler::PLAYER_INSTRUMENT, static_cast<int>(selectedInstrument));
    const Shared<InstrumentVO> own = BandGamePlayerController::FindBoughtInstrument(selectedInstrument);
    // Without a bought instrument an empty value is sent, so the id that belonged to an earlier
    // choice does not remain.
    gatewayHandler->UpdateUserVariable(BandGameMultiplayerHandler::OWN_INSTRUMENT, own ? Value(own->id) : Value());
}

// ---- The start

bool BandGameLobbyPanel::isReadyToStart() const { return RhythmLobbyPanel::isReadyToStart() && list().CheckInstrumentReady(); }

std::string BandGameLobbyPanel::DescribeWait() const {
    // The base class describes the wait once instruments no longer cause it. Otherwise a player
    // who has yet to choose is told so before hearing about the others.
    if (gatewayHandler->isRoomStateReady || list().CheckInstrumentReady()) return RhythmLobbyPanel::DescribeWait();
    return isUndecided() ? "Choose your instrument!" : "Waiting for everyone to choose an instrument...";
}

}  // namespace game::rhythm
