#include "server/Storage.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <map>

#include "engine/data/Binary.h"
#include "engine/data/DataError.h"
#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/gameserver/Loop.h"

namespace server {

// An SQLite connection with its cache of prepared statements.
class Database {
public:
    explicit Database(const std::string& p_file) : file(p_file) { Open(); }
    ~Database() { Close(); }

    void Open() {
        if (sqlite3_open(file.c_str(), &handle) != SQLITE_OK) Fail();
        sqlite3_busy_timeout(handle, 10'000);
    }
    void Close() {
        for (const auto& [text, statement] : std::exchange(statements, {})) sqlite3_finalize(statement);
        sqlite3_close(std::exchange(handle, nullptr));
    }
    // Closes the database but keeps the write-ahead log, so that the commits in it are verified when the database is opened again.
    void CloseWithoutCheckpoint() {
        if (handle) sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        Close();
    }

    // Runs a statement with texts as its parameters. The function is called for each row.
    template <class Function> void Run(const char* p_statement, const std::vector<std::string_view>& p_values, Function p_function) {
        sqlite3_stmt* statement = Prepare(p_statement);
        const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> reset(statement, sqlite3_reset);  // also after an exception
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

    // Runs a statement whose four parameters are the bounds of the records with that kind and prefix.
    template <class Function> void RunOnRange(const char* p_statement, std::string_view p_kind, std::string_view p_prefix, Function p_function) {
        std::string endKind(p_kind), endName(p_prefix.substr(0, p_prefix.find_last_not_of('\xff') + 1));
        if (endName.empty()) endKind.push_back('\0');
        else ++endName.back();
        Run(p_statement, {p_kind, p_prefix, endKind, endName}, p_function);
    }

    bool isInTransaction() const { return handle && !sqlite3_get_autocommit(handle); }

    static std::string_view Column(sqlite3_stmt* p_row, int p_column) {
        return {static_cast<const char*>(sqlite3_column_blob(p_row, p_column)), static_cast<std::size_t>(sqlite3_column_bytes(p_row, p_column))};
    }

private:
    sqlite3_stmt* Prepare(const char* p_text) {
        sqlite3_stmt*& statement = statements[p_text];
        if (!statement && sqlite3_prepare_v2(handle, p_text, -1, &statement, nullptr) != SQLITE_OK) Fail();
        return statement;
    }
    [[noreturn]] void Fail() { throw std::runtime_error(Text(file, " cannot be read or written: ", sqlite3_errmsg(handle))); }

    const std::string file;
    sqlite3* handle = nullptr;
    std::map<const char*, sqlite3_stmt*> statements;
};

namespace {

// A file or folder that can be synced to the disk.
class OpenedFile {
public:
    explicit OpenedFile(const std::string& p_path) : handle(open(p_path.c_str(), O_RDONLY | O_CLOEXEC)) {}
    OpenedFile(const OpenedFile&) = delete;
    ~OpenedFile() { close(handle); }
    bool Sync() const { return fdatasync(handle) == 0; }
    std::int64_t size() const { return lseek(handle, 0, SEEK_END); }

private:
    const int handle;
};

}  // namespace

// ---- Reading

// Reads a row with a name and a content. A damaged record is no DataError, which would count as a mistake of the client whose request needs it.
static StorageReader::Record ReadRecord(std::string_view p_kind, sqlite3_stmt* p_row) {
    const std::string_view name = Database::Column(p_row, 0);
    try {
        return {std::string(name), ParseTable(Database::Column(p_row, 1))};
    } catch (const DataError& error) {
        throw std::runtime_error(Text("the stored ", p_kind, " ", name, " is damaged: ", error.what()));
    }
}

StorageReader::StorageReader(const std::string& p_file) : database(new Database(p_file)) {}
StorageReader::~StorageReader() = default;

bool StorageReader::Has(std::string_view p_kind, std::string_view p_name) const {
    bool isFound = false;
    database->Run("SELECT 1 FROM records WHERE kind = ? AND name = ?", {p_kind, p_name}, [&](sqlite3_stmt*) { isFound = true; });
    return isFound;
}

Table StorageReader::Read(std::string_view p_kind, std::string_view p_name) const {
    Table record;
    database->Run("SELECT name, content FROM records WHERE kind = ? AND name = ?", {p_kind, p_name},
                  [&](sqlite3_stmt* p_row) { record = ReadRecord(p_kind, p_row).second; });
    return record;
}

std::vector<StorageReader::Record> StorageReader::List(std::string_view p_kind, std::string_view p_prefix) const {
    std::vector<Record> records;
    database->RunOnRange("SELECT name, content FROM records WHERE (kind, name) >= (?, ?) AND (kind, name) < (?, ?) ORDER BY kind, name", p_kind,
                         p_prefix, [&](sqlite3_stmt* p_row) { records.push_back(ReadRecord(p_kind, p_row)); });
    return records;
}

StorageReader::Usage StorageReader::Measure(std::string_view p_kind, std::string_view p_prefix) const {
    Usage usage;
    database->RunOnRange("SELECT length(content) FROM records WHERE (kind, name) >= (?, ?) AND (kind, name) < (?, ?)", p_kind, p_prefix,
                         [&](sqlite3_stmt* p_row) {
                             ++usage.count;
                             usage.bytes += static_cast<std::size_t>(sqlite3_column_int64(p_row, 0));
                         });
    return usage;
}

std::vector<std::string> StorageReader::ListKinds() const {
    std::vector<std::string> kinds;
    database->Run("SELECT DISTINCT kind FROM records", {}, [&](sqlite3_stmt* p_row) { kinds.emplace_back(Database::Column(p_row, 0)); });
    return kinds;
}

// ---- Writing

// The state of the writer. A commit only appends to SQLite's write-ahead log, which is fast. The slow steps run on the disk thread: one fsync for all
// commits since the last one (group commit), and the checkpoint that moves them into the database.
struct Storage::State {
    State(Database& p_database, const std::string& p_file, Loop& p_loop, std::function<void()> p_onSynced)
        : loop(p_loop), onSynced(std::move(p_onSynced)), database(p_database), checkpointer(p_file), log(OpenLog(p_file)) {
        OpenedFile(std::filesystem::absolute(p_file).parent_path()).Sync();  // so that the directory entry of the log is durable, too
    }

    // Opens the log, which exists as soon as something has been written in this mode. The table has row ids, so that its keys are in a separate
    // index, and lookups do not have to read past large records.
    OpenedFile OpenLog(const std::string& p_file) {
        SetUp();
        database.Run("CREATE TABLE IF NOT EXISTS records (kind BLOB, name BLOB, content BLOB, PRIMARY KEY (kind, name))");
        return OpenedFile(p_file + "-wal");
    }

    void SetUp() {
        database.Run("PRAGMA journal_mode = WAL");
        database.Run("PRAGMA synchronous = NORMAL");
        database.Run("PRAGMA wal_autocheckpoint = 0");
        database.Run("PRAGMA journal_size_limit = 4194304");  // truncates a log that is started anew
        database.Run("PRAGMA secure_delete = FAST");
    }

    Database& BeginWrite() {
        const bool isFirst = !std::exchange(hasWritten, true);
        if (hasFailed) throw std::runtime_error("the disk has failed");
        if (isFirst) database.Run("BEGIN");
        return database;
    }

    void Sync() {
        if (isSyncing || hasFailed || durable == committed) return;
        isSyncing = true;
        disk.loop.Post([this, reached = committed] {
            constexpr std::int64_t LONG_LOG = 4 << 20;
            const bool isDone = log.Sync();
            if (isDone && log.size() > LONG_LOG) Checkpoint(checkpointer);
            loop.Post([this, reached, isDone] { OnSynced(reached, isDone); });
        });
    }

    // Reopens the database after a failed sync. The system may have dropped data that it could not write, so the log has to be read from the disk
    // again.
    void Reopen() {
        if (!log.Sync()) return;
        for (Database* each : {&checkpointer, &database}) each->CloseWithoutCheckpoint();
        for (Database* each : {&checkpointer, &database}) each->Open();
        SetUp();
        database.Run("PRAGMA wal_checkpoint(TRUNCATE)");
        durable = committed;
        hasFailed = false;
        WriteLog(LogLevel::INFO, "The disk is well again.");
    }

    // Moves the commits into the database. If this fails, they are still safe in the log.
    static void Checkpoint(Database& p_database) {
        try {
            p_database.Run("PRAGMA wal_checkpoint(PASSIVE)");
        } catch (const std::exception& error) {
            WriteLog(LogLevel::ERROR, error.what());
        }
    }

    // SQLite starts the log anew only after a checkpoint of all its commits, which the disk thread never reaches while this one keeps committing. So
    // this thread moves the last ones itself.
    void LimitLog() {
        constexpr std::int64_t LONGEST_LOG = 512 << 20;
        if (!hasFailed && log.size() > LONGEST_LOG) Checkpoint(database);
    }

    void OnSynced(std::int64_t p_reached, bool p_isDone) {
        isSyncing = false;
        hasFailed = !p_isDone;
        if (hasFailed) WriteLog(LogLevel::ERROR, "The disk has failed. Nothing is stored until it is well again.");
        else durable = p_reached;
        LimitLog();
        onSynced();
        Sync();
    }

    Loop& loop;
    const std::function<void()> onSynced;
    Database& database;
    Database checkpointer;
    OpenedFile log;
    std::int64_t committed = 0, durable = 0;
    bool hasWritten = false, isSyncing = false, hasFailed = false;
    LoopThread disk;
};

Storage::Storage(const std::string& p_file, Loop& p_loop, std::function<void()> p_onSynced)
    : StorageReader(p_file), state(new State(*database, p_file, p_loop, std::move(p_onSynced))) {}
Storage::~Storage() = default;

void Storage::Write(std::string_view p_kind, std::string_view p_name, const Table& p_record) {
    state->BeginWrite().Run("INSERT OR REPLACE INTO records VALUES (?, ?, ?)", {p_kind, p_name, ToBytes(p_record)});
}

void Storage::Remove(std::string_view p_kind, std::string_view p_name) {
    state->BeginWrite().Run("DELETE FROM records WHERE kind = ? AND name = ?", {p_kind, p_name});
}

void Storage::RemoveAll(std::string_view p_kind, std::string_view p_prefix) {
    state->BeginWrite().RunOnRange("DELETE FROM records WHERE (kind, name) >= (?, ?) AND (kind, name) < (?, ?)", p_kind, p_prefix,
                                   [](sqlite3_stmt*) {});
}

void Storage::Discard(std::string_view p_kind, std::string_view p_prefix) {
    Write("garbage", Text(p_kind, " ", p_prefix), {{"kind", p_kind}, {"prefix", p_prefix}});
}

bool Storage::CollectGarbage() {
    Record garbage;
    database->RunOnRange("SELECT name, content FROM records WHERE (kind, name) >= (?, ?) AND (kind, name) < (?, ?) LIMIT 1", "garbage", "",
                         [&](sqlite3_stmt* p_row) { garbage = ReadRecord("garbage", p_row); });
    if (garbage.first.empty()) return false;
    bool hasRemoved = false;
    state->BeginWrite().RunOnRange(
        "DELETE FROM records WHERE kind = ?1 AND name IN (SELECT name FROM records WHERE (kind, name) >= (?1, ?2) AND (kind, name) < (?3, ?4) LIMIT "
        "50) "
        "RETURNING 1",
        garbage.second.Get<std::string>("kind"), garbage.second.Get<std::string>("prefix"), [&](sqlite3_stmt*) { hasRemoved = true; });
    if (!hasRemoved) Remove("garbage", garbage.first);
    return true;
}

void Storage::Commit() {
    if (!state->hasWritten) return;
    database->Run("COMMIT");
    state->hasWritten = false;
    ++state->committed;
    state->Sync();
}

bool Storage::Rollback() {
    if (database->isInTransaction()) database->Run("ROLLBACK");  // after an I/O error, SQLite has already rolled back
    return std::exchange(state->hasWritten, false);
}

std::int64_t Storage::committed() const { return state->committed; }
std::int64_t Storage::durable() const { return state->durable; }
bool Storage::hasFailed() const { return state->hasFailed; }
void Storage::Reopen() { state->Reopen(); }

}  // namespace server
