/*
 * Stores, deletes and looks up passwords through libsecret, one request at a time. Add queues a
 * Question and asks it at once if it is alone; TakeAnswer finishes the one in front, reports an
 * error and lets AskNext go on. Answers are delivered only while the GLib main context runs, which
 * Update sees to, so it must be called regularly.
 */
#include "engine/device/Credentials.h"

#include <libsecret/secret.h>

#include <deque>

#include "engine/data/Log.h"

namespace engine {

namespace {

// Remember, Forget and Find all match by the single attribute "user"; the entry with nullptr ends
// the list.
constexpr SecretSchema SCHEMA = {
    "oru.Login", SECRET_SCHEMA_NONE, {{"user", SECRET_SCHEMA_ATTRIBUTE_STRING}, {nullptr, SECRET_SCHEMA_ATTRIBUTE_STRING}}};

// A pending call to the keyring service, which may take long, since the player may have to unlock it. Calls are made one after the other.
struct Question {
    enum class Kind { STORE, CLEAR, FIND } kind;
    std::string user, password;
    Callback<void(const std::string&)> found;

    void Ask();
};

std::deque<Question> questions;

void Report(GError* p_error) {
    if (!p_error) return;
    WriteLog(LogLevel::WARNING, Text("no password is remembered: ", p_error->message));
    g_error_free(p_error);
}

void AskNext() {
    // The answered question stays in front until here, so one that its callback adds is only
    // queued, and is asked below rather than in the middle of the answer.
    questions.pop_front();
    if (!questions.empty()) questions.front().Ask();
}

void TakeAnswer(GObject*, GAsyncResult* p_result, gpointer) {
    GError* error = nullptr;
    const Question question = questions.front();
    if (question.kind == Question::Kind::STORE) {
        secret_password_store_finish(p_result, &error);
    } else if (question.kind == Question::Kind::CLEAR) {
        secret_password_clear_finish(p_result, &error);
    } else {
        gchar* password = secret_password_lookup_finish(p_result, &error);
        // A missing password and an error both give null, which the callback gets as an empty
        // text.
        const std::string copy = password ? password : "";
        secret_password_free(password);
        Guard(question.found, [&] { question.found(copy); });
    }
    Report(error);
    AskNext();
}

void Question::Ask() {
    const char* name = user.c_str();
    if (kind == Kind::STORE)
        secret_password_store(&SCHEMA, SECRET_COLLECTION_DEFAULT, Text("Oru: ", user).c_str(), password.c_str(), nullptr, &TakeAnswer, nullptr,
                              "user", name, nullptr);
    else if (kind == Kind::CLEAR) secret_password_clear(&SCHEMA, nullptr, &TakeAnswer, nullptr, "user", name, nullptr);
    else secret_password_lookup(&SCHEMA, nullptr, &TakeAnswer, nullptr, "user", name, nullptr);
}

void Add(Question p_question) {
    questions.push_back(std::move(p_question));
    if (questions.size() == 1) questions.front().Ask();
}

}  // namespace

void Credentials::Remember(const std::string& p_user, const std::string& p_password) { Add({Question::Kind::STORE, p_user, p_password, nullptr}); }
void Credentials::Forget(const std::string& p_user) { Add({Question::Kind::CLEAR, p_user, "", nullptr}); }
void Credentials::Find(const std::string& p_user, Callback<void(const std::string&)> p_found) {
    Add({Question::Kind::FIND, p_user, "", std::move(p_found)});
}

void Credentials::Update() {
    // FALSE keeps this from blocking: it handles what is ready, and the frame goes on.
    if (!questions.empty()) g_main_context_iteration(nullptr, FALSE);
}

}  // namespace engine
