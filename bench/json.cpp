#include <benchmark/benchmark.h>

#include "platform/reflect/Json.h"

// Reading the game's database and writing a player's record: how long the player waits at start-up, and how
// long a save holds up the frame.

namespace {

ENUM(Rarity, None, Common, Rare, Epic)

struct Reward {
    int Type = 0;
    int Amount = 0;
    FIELDS(Type, Amount)
};

struct Row {
    int Id = 0;
    std::string Name, Icon;
    double Price = 0;
    float Duration = 0;
    int64_t Start = 0;
    bool Enabled = false;
    Rarity Rank = Rarity::None;
    std::vector<int> Levels;
    std::vector<std::shared_ptr<Reward>> Rewards;
    FIELDS(Id, Name, Icon, Price, Duration, Start, Enabled, Rank, Levels, Rewards)
};

using Table = std::vector<std::shared_ptr<Row>>;

struct Database {
    Table t00, t01, t02, t03, t04, t05, t06, t07, t08, t09, t10, t11, t12, t13, t14, t15, t16, t17, t18, t19,
        t20, t21, t22, t23, t24, t25, t26, t27, t28, t29, t30, t31, t32, t33, t34, t35, t36, t37, t38, t39,
        t40, t41, t42, t43, t44, t45, t46, t47, t48, t49, t50, t51, t52, t53, t54, t55, t56, t57, t58, t59;
    FIELDS(t00, t01, t02, t03, t04, t05, t06, t07, t08, t09, t10, t11, t12, t13, t14, t15, t16, t17, t18, t19,
           t20, t21, t22, t23, t24, t25, t26, t27, t28, t29, t30, t31, t32, t33, t34, t35, t36, t37, t38, t39,
           t40, t41, t42, t43, t44, t45, t46, t47, t48, t49, t50, t51, t52, t53, t54, t55, t56, t57, t58, t59)
};

std::shared_ptr<Row> MakeRow(int id) {
    auto row = std::make_shared<Row>();
    row->Id = id;
    row->Name = "A name of row " + std::to_string(id);
    row->Icon = "Sprites/Shop/icon_" + std::to_string(id % 100);
    row->Price = id * 0.37;
    row->Duration = float(id % 50) / 4;
    row->Start = 637000000000000000 + id;
    row->Enabled = id % 2;
    row->Rank = Rarity(id % 4);
    row->Levels = {id, id + 1, id + 2};
    for (int i = 0; i < id % 3; ++i) row->Rewards.push_back(std::make_shared<Reward>(Reward{i, id}));
    return row;
}

// As many rows in each table as make a document of about `bytes`.
Database MakeDatabase(size_t bytes) {
    Database database;
    const RecordInfo& tables = RecordOf<Database>();
    size_t rowBytes = WriteJson(*MakeRow(5000)).size();
    int id = 0;
    for (const FieldInfo& field : tables.fields)
        for (size_t i = 0; i < bytes / tables.fields.size() / rowBytes; ++i)
            static_cast<Table*>(field.In(&database))->push_back(MakeRow(++id));
    return database;
}

void ReadDatabaseOf10MB(benchmark::State& state) {
    std::string text = WriteJson(MakeDatabase(10'000'000));
    for (auto _ : state) benchmark::DoNotOptimize(ReadJson<Database>(text));
    state.SetBytesProcessed(int64_t(state.iterations() * text.size()));
    state.SetLabel(std::to_string(text.size() / 1000) + " KB, limit 60 ms");
}

void WriteRecordOf1MB(benchmark::State& state) {
    Database record = MakeDatabase(1'000'000);
    size_t size = 0;
    for (auto _ : state) size = WriteJson(record).size();
    state.SetLabel(std::to_string(size / 1000) + " KB, limit 4 ms with flushing");
}

BENCHMARK(ReadDatabaseOf10MB)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteRecordOf1MB)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
