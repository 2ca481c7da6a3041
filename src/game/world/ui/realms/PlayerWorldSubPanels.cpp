/*
 * Runs the dialogs for creating, changing and resetting a realm. The first two share their form
 * fields, which settings() gathers, but treat the server differently: creating locks the form
 * until the answer comes, while changing applies the new values, closes at once and keeps a way to
 * undo them. Resetting only asks for a confirmation and leaves the work to its owner through
 * EventRemoveWorld. The owner also sets EventClose whenever it opens a dialog, to learn when it is
 * closed.
 */
#include "game/world/ui/realms/PlayerWorldSubPanels.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/data/PlayerInventory.h"
#include "game/net/AccountChecks.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/ui/FormControls.h"

namespace game {

REGISTER(PlayerWorldSubPanel)
REGISTER(PlayerWorldFormPanel)
REGISTER(PlayerWorldCreatePanel)
REGISTER(PlayerWorldSettingPanel)
REGISTER(PlayerWorldRemovePanel)

void PlayerWorldSubPanel::Close(bool p_destroy) {
    Parent::Close(p_destroy);
    // The callback is taken out before it is called, so each opening reports its end once, even if
    // Close runs twice.
    std::exchange(EventClose, nullptr)();
}

// ---- Form fields

SFSHandlerWorld::Settings PlayerWorldFormPanel::settings() const {
    // The name is trimmed here, so the check, the comparison with the old name and the request all
    // see the same text: "  Isle " counts as "Isle". The permissions travel as the numbers of
    // their enum values.
    return {.name = Trim(inputName->text()),
            .view = static_cast<int>(viewPermission->permission),
            .builder = static_cast<int>(builderPermission->permission),
            .terraform = static_cast<int>(terraformPermission->permission)};
}

bool PlayerWorldFormPanel::CheckName() {
    const std::string_view error = CheckDisplayName(settings().name);
    if (!error.empty()) SetErrorResponse(error);
    return error.empty();
}

void PlayerWorldFormPanel::SetResponse(std::string_view p_code) { ShowMessage(*lblResponse, p_code); }
void PlayerWorldFormPanel::SetErrorResponse(std::string_view p_code) { ShowError(*lblResponse, p_code); }

// ---- Creating

void PlayerWorldCreatePanel::AddEvents() { Listen(AnswerTo(SFSCommand::WORLD_CREATE_WORLD), Call<&PlayerWorldCreatePanel::EventCreateWorld>(this)); }

void PlayerWorldCreatePanel::Show() {
    Parent::Show();
    currentCreateWorldItem.clear();
    inputName->SetText("");
    lblResponse->text.clear();
    // A successful creation closes the dialog with its form still locked, so it has to be unlocked
    // on the next opening.
    AllowCreateWorld(true);
    ReloadButtonRealms();
}

void PlayerWorldCreatePanel::ReloadButtonRealms() {
    for (BaseButtonUI& button : LiveList(btnRealms)) {
        button.SetSelected(false, true);
        // The id of a button is also the id of the item that pays for the realm, so a button works
        // only while the player holds at least one.
        button.SetEnable(PlayerInventory::instance().HasItem(button.id, 1), false);
        button.EventSelectThis = Call<&PlayerWorldCreatePanel::OnUISelectRealm>(this);
    }
}

void PlayerWorldCreatePanel::OnUISelectRealm(BaseButtonUI& p_button) {
    // Comparing addresses leaves just the clicked button selected and clears the others.
    for (BaseButtonUI& button : LiveList(btnRealms)) button.SetSelected(&button == &p_button, false);
    currentCreateWorldItem = p_button.id;
    lblResponse->text.clear();
}

// The item is taken at once; PlayerData gives it back if the server refuses.
void PlayerWorldCreatePanel::OnUIClickCreate() {
    if (currentCreateWorldItem.empty()) return SetErrorResponse(SFSErrorCode::REQUIRE_SELECT_REALM);
    if (!CheckName()) return;
    SetResponse("Creating world...");
    // Locked before the item is taken, so that a second click can't spend another one while the
    // answer is on its way.
    AllowCreateWorld(false);
    PlayerInventory::instance().ReduceItemCreateWorld(currentCreateWorldItem, 1);
    SFSManager::handlerWorld().SendExtCreateWorld(currentCreateWorldItem, settings());
}

void PlayerWorldCreatePanel::AllowCreateWorld(bool p_allow) {
    Allow(p_allow, {btnCreate, btnCancel}, {inputName});
    for (const auto& droplist : {viewPermission, builderPermission, terraformPermission}) droplist->LockControl(!p_allow);
}

void PlayerWorldCreatePanel::EventCreateWorld(const Table&, const std::string& p_error) {
    // The whole panel may have been hidden before the answer came, which closes this dialog too;
    // there is nothing left to show then.
    if (!object().isActiveSelf()) return;
    if (p_error.empty()) return Close(false);
    SetErrorResponse(p_error);
    // The name, the permissions and the chosen realm are kept, so the player can correct the form
    // and try again.
    AllowCreateWorld(true);
}

// ---- Changing

void PlayerWorldSettingPanel::AddEvents() { Listen(AnswerTo(SFSCommand::WORLD_UPDATE_SETTING), Call<&PlayerWorldSettingPanel::EventAnswer>(this)); }

void PlayerWorldSettingPanel::Show(const Shared<WorldDAO>& p_world) {
    Show();
    worldDAO = p_world;
    lblResponse->text.clear();
    inputName->SetText(p_world->name);
    viewPermission->SetPermission(p_world->viewPermission);
    builderPermission->SetPermission(p_world->builderPermission);
    terraformPermission->SetPermission(p_world->terraformPermission);
}

void PlayerWorldSettingPanel::OnUIClickUpdate() {
    lblResponse->text.clear();
    const SFSHandlerWorld::Settings chosen = settings();
    if (chosen.name != worldDAO->name && !CheckName()) return;  // a realm keeps its name, whatever is refused since
    SFSManager::handlerWorld().SendExtUpdateWorldSetting(worldDAO->id, chosen);
    // Must be made before the realm is changed below, as it copies the old values. It also holds
    // the realm itself, because the dialog may show a different one when a refusal arrives.
    takeBack = {this, [this, world = worldDAO, before = *worldDAO] {
                    *world = before;
                    EventUpdateSetting(world);
                }};
    // The realm object is shared, so whatever else holds it sees the new values at once, before
    // the server has answered.
    worldDAO->name = chosen.name;
    worldDAO->viewPermission = viewPermission->permission;
    worldDAO->builderPermission = builderPermission->permission;
    worldDAO->terraformPermission = terraformPermission->permission;
    Close(false);
    EventUpdateSetting(worldDAO);
}

// The server may know more bad words than the game.
void PlayerWorldSettingPanel::EventAnswer(const Table&, const std::string& p_error) {
    if (!p_error.empty()) takeBack();
}

// ---- Resetting

void PlayerWorldRemovePanel::Show(const Shared<WorldDAO>& p_world) {
    Show();
    worldDAO = p_world;
    // The realm's name was typed by a player, so its marks are removed to keep them from acting as
    // markup in the label.
    lblContent->text = Text("Everything built and dug in ", WithoutMarks(p_world->name), " will be gone. This can't be undone.");
}

void PlayerWorldRemovePanel::OnUIClickRemove() {
    // If the player stands in this realm, the callback hides the whole panel and this dialog with
    // it. Closing below is for the other case, in which the panel stays open.
    EventRemoveWorld(worldDAO);
    Close(false);
}

}  // namespace game
