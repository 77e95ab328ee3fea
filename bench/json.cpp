#include <benchmark/benchmark.h>

#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "platform/reflect/Json.h"

// Reading the game's database: the player waits for it at every start.

namespace {

// The sample tables, their rows repeated until they make a document of about `bytes`.
GameDB MakeDatabase(size_t bytes) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    size_t copies = bytes / WriteJson(*db).size();
    for (const FieldInfo& table : RecordOf<GameDB>().fields) {
        const TypeInfo& type = *table.type;
        if (type.kind != TypeInfo::Kind::List) continue;
        void* rows = table.In(db.get());
        for (size_t i = 0, end = type.count(rows) * copies; i < end; ++i) {
            void* added = type.append(rows);
            type.element->copy(added, type.at(rows, i));
        }
    }
    return *db;
}

void ReadDatabaseOf10MB(benchmark::State& state) {
    std::string text = WriteJson(MakeDatabase(10'000'000));
    for (auto _ : state) benchmark::DoNotOptimize(ReadJson<GameDB>(text));
    state.SetBytesProcessed(int64_t(state.iterations() * text.size()));
    state.SetLabel(std::to_string(text.size() / 1000) + " KB, limit 60 ms");
}

BENCHMARK(ReadDatabaseOf10MB)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
