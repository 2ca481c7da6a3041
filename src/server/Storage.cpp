#include "server/Storage.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <map>

#include "engine/data/Binary.h"
#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/gameserver/Network.h"

namespace server {

namespace {

// An open database, and its statements as they are needed.
class Database {
public:
    explicit Database(const std::string& p_file) {
        if (sqlite3_open(p_file.c_str(), &handle) != SQLITE_OK) Fail();
        sqlite3_busy_timeout(handle, 10'000);
    }
    ~Database() {
        for (const auto& [text, statement] : statements) sqlite3_finalize(statement);
        sqlite3_close(handle);
    }

    // Runs a statement with texts in place of its question marks. The function is called with each row.
    template <class Function> void Run(const char* p_statement, const std::vector<std::string_view>& p_values, Function p_function) {
        sqlite3_stmt* statement = Prepare(p_statement);
        const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> reset(statement, sqlite3_reset);  // whatever happens
        int place = 0;
        for (const std::string_view value : p_values)
            sqlite3_bind_blob64(statement, ++place, value.data() ? value.data() : "", value.size(), SQLITE_STATIC);
        int result = sqlite3_step(statement);
        for (; result == SQLITE_ROW; result = sqlite3_step(statement)) p_function(statement);
        if (result != SQLITE_DONE) Fail();
    }
    void Run(const char* p_statement, const std::vector<std::string_view>& p_values = {}) {
        Run(p_statement, p_values, [](sqlite3_stmt*) {});
    }

    static std::string_view Column(sqlite3_stmt* p_row, int p_column) {
        return {static_cast<const char*>(sqlite3_column_blob(p_row, p_column)), static_cast<std::size_t>(sqlite3_column_bytes(p_row, p_column))};
    }

private:
    sqlite3_stmt* Prepare(const char* p_text) {
        sqlite3_stmt*& statement = statements[p_text];
        if (!statement && sqlite3_prepare_v2(handle, p_text, -1, &statement, nullptr) != SQLITE_OK) Fail();
        return statement;
    }
    [[noreturn]] void Fail() { throw std::runtime_error(Text("the storage fails: ", sqlite3_errmsg(handle))); }

    sqlite3* handle = nullptr;
    std::map<const char*, sqlite3_stmt*> statements;
};

// A file or folder that is to be brought to the disk.
class OpenedFile {
public:
    explicit OpenedFile(const std::string& p_path) : handle(open(p_path.c_str(), O_RDONLY | O_CLOEXEC)) {}
    ~OpenedFile() { close(handle); }
    bool Sync() const { return fdatasync(handle) == 0; }
    std::int64_t size() const { return lseek(handle, 0, SEEK_END); }

private:
    const int handle;
};

}  // namespace

// SQLite appends what is changed to a log beside the database. A transaction has happened once it stands in that log, and nothing
// can undo it once the log has reached the disk. Only the latter takes long: a thread of its own sees to it, for all transactions
// since the last time at once, and also moves them from the log into the database.
struct Storage::State {
    State(const std::string& p_file, Loop& p_loop, std::function<void()> p_onSafe)
        : loop(p_loop), onSafe(std::move(p_onSafe)), database(p_file), mover(p_file), log((Open(), p_file + "-wal")) {
        OpenedFile(std::filesystem::absolute(p_file).parent_path()).Sync();  // the log's name
    }

    void Open() {
        database.Run("PRAGMA journal_mode = WAL", {}, [](sqlite3_stmt*) {});
        database.Run("PRAGMA synchronous = NORMAL");
        database.Run("PRAGMA wal_autocheckpoint = 0", {}, [](sqlite3_stmt*) {});
        database.Run("CREATE TABLE IF NOT EXISTS records (kind BLOB, name BLOB, content BLOB, PRIMARY KEY (kind, name)) WITHOUT ROWID");
    }

    void Change(const char* p_statement, const std::vector<std::string_view>& p_values) {
        if (isBroken) throw std::runtime_error("the disk has failed");
        if (!std::exchange(isChanging, true)) database.Run("BEGIN");
        database.Run(p_statement, p_values);
    }

    void Sync() {
        if (isSyncing || isBroken || safe == kept) return;
        isSyncing = true;
        disk.loop.Post([this, reached = kept] {
            constexpr std::int64_t LONG_LOG = 4 << 20;
            const bool isDone = log.Sync();
            if (isDone && log.size() > LONG_LOG) mover.Run("PRAGMA wal_checkpoint(PASSIVE)", {}, [](sqlite3_stmt*) {});
            loop.Post([this, reached, isDone] { OnSynced(reached, isDone); });
        });
    }

    void OnSynced(std::int64_t p_reached, bool p_isDone) {
        isSyncing = false;
        isBroken = !p_isDone;
        if (isBroken) return WriteLog(LogLevel::ERROR, "The disk has failed. Nothing is stored any more.");
        safe = p_reached;
        onSafe();
        Sync();
    }

    Loop& loop;
    const std::function<void()> onSafe;
    Database database, mover;
    OpenedFile log;
    std::int64_t kept = 0, safe = 0;
    bool isChanging = false, isSyncing = false, isBroken = false;
    LoopThread disk;
};

Storage::Storage(const std::string& p_file, Loop& p_loop, std::function<void()> p_onSafe) : state(new State(p_file, p_loop, std::move(p_onSafe))) {}
Storage::~Storage() = default;

bool Storage::Has(std::string_view p_kind, std::string_view p_name) const { return Read(p_kind, p_name).size() > 0; }

Table Storage::Read(std::string_view p_kind, std::string_view p_name) const {
    Table record;
    state->database.Run("SELECT content FROM records WHERE kind = ? AND name = ?", {p_kind, p_name},
                        [&](sqlite3_stmt* p_row) { record = ParseTable(Database::Column(p_row, 0)); });
    return record;
}

std::vector<Storage::Record> Storage::List(std::string_view p_kind, std::string_view p_beginning) const {
    std::vector<Record> records;
    const std::string end = std::string(p_beginning) + '\xff';  // comes after every letter
    state->database.Run("SELECT name, content FROM records WHERE kind = ? AND name >= ? AND name < ? ORDER BY name", {p_kind, p_beginning, end},
                        [&](sqlite3_stmt* p_row) { records.emplace_back(Database::Column(p_row, 0), ParseTable(Database::Column(p_row, 1))); });
    return records;
}

void Storage::Write(std::string_view p_kind, std::string_view p_name, const Table& p_record) {
    state->Change("INSERT OR REPLACE INTO records VALUES (?, ?, ?)", {p_kind, p_name, ToBytes(p_record)});
}

void Storage::Remove(std::string_view p_kind, std::string_view p_name) {
    state->Change("DELETE FROM records WHERE kind = ? AND name = ?", {p_kind, p_name});
}

void Storage::Keep() {
    if (!state->isChanging) return;
    state->database.Run("COMMIT");
    state->isChanging = false;
    ++state->kept;
    state->Sync();
}

void Storage::Forget() {
    if (std::exchange(state->isChanging, false)) state->database.Run("ROLLBACK");
}

std::int64_t Storage::kept() const { return state->kept; }
std::int64_t Storage::safe() const { return state->safe; }

}  // namespace server
