// What the service and its client send each other, field by field. Both sides read and write it here, and the
// local server keeps it in tables with the same columns.
//
// Those that end in _DTO have a class of the plain name on the client's side, which adds what it does with
// them.
#pragma once

#include "base/record/BinaryData.h"
#include "base/record/SafeInt.h"

namespace beacon {

using namespace util;
using base::BinaryData;

struct Application : BinaryData<Application> {
  using BinaryData::BinaryData;
  int32_t ApplicationId = 0;
  std::string Name;
  int32_t SigilOptions = 0;  // the version of the asset packs
  int32_t ClientLiveVersion = 0, ClientDebugVersion = 0;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Short(ApplicationId);
    io.String(Name);
    io.Short(SigilOptions);
    io.Short(ClientLiveVersion);
    io.Short(ClientDebugVersion);
  }
};

struct Session : BinaryData<Session> {
  using BinaryData::BinaryData;
  int64_t SessionId = 0;  // 0: refused
  int32_t NetworkId = 0, ApplicationId = 0;
  int64_t UserId = 0;
  Date DatetimeStarted;
  std::optional<Date> DatetimeEnded;
  std::optional<int32_t> CityId;
  std::optional<std::string> Referrer, ReferrerVar1, ReferrerVar2;
  bool InternalReferrer = false;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(SessionId);
    io.Short(NetworkId);
    io.Short(ApplicationId);
    io.Long(UserId);
    io.Date(DatetimeStarted);
    io.Date(DatetimeEnded);
    io.Int(CityId);
    io.String(Referrer);
    io.String(ReferrerVar1);
    io.String(ReferrerVar2);
    io.Bool(InternalReferrer);
  }
};

// What the service knows of a network; the game itself needs only its number.
struct Network_DTO : BinaryData<Network_DTO> {
  using BinaryData::BinaryData;
  int32_t NetworkId = 0;
  std::string Name;
  std::optional<double> BookingsSharePct;  // %, what the network keeps

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Short(NetworkId);
    io.String(Name);
    io.Double(BookingsSharePct);
  }
};

// A post in a network, by which friends may find into the game.
struct Share : BinaryData<Share> {
  using BinaryData::BinaryData;
  int64_t ShareId = 0, SessionId = 0;
  int32_t ShareTypeId = 0;
  std::string PostGUID;
  Date Datetime;
  std::optional<std::string> MetricGroup, MetricName;
  std::optional<int64_t> DataInt;
  int32_t Hits = 0;
  std::optional<int32_t> MaxHits;  // -1: as many as come
  std::optional<Date> ExpirationDatetime;
  std::optional<Bytes> UserData;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(ShareId);
    io.Long(SessionId);
    io.Byte(ShareTypeId);
    io.String(PostGUID);
    io.Date(Datetime);
    io.String(MetricGroup);
    io.String(MetricName);
    io.Long(DataInt);
    io.Int(Hits);
    io.Int(MaxHits);
    io.Date(ExpirationDatetime);
    io.ByteArray(UserData);
  }
};

struct Order_DTO : BinaryData<Order_DTO> {
  using BinaryData::BinaryData;
  int64_t OrderId = 0, SessionId = 0;
  base::SafeInt OrderStatusId;
  int32_t OriginalAmount = 0;  // US cents, as FinalAmount, which the network charges
  std::optional<int64_t> CouponId;
  int32_t FinalAmount = 0;
  std::optional<Bytes> UserData;  // a PaymentData
  std::optional<std::string> NetworkData;
  bool Delivered = false;
  std::optional<Bytes> OrderDetails;  // an OrderDetail
  std::string NetworkOrderId;
  int32_t LocalCurrencyAmount = 0;  // hundredths
  double XrefUsd = 0;               // units of the currency for a dollar
  bool IsMobile = false;
  std::string Currency, Country;
  std::optional<int32_t> ProductId;
  int32_t Quantity = 0;
  Date DatetimeCreated, DatetimeModified;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(OrderId);
    io.Long(SessionId);
    io.Byte(OrderStatusId);
    io.Int(OriginalAmount);
    io.Long(CouponId);
    io.Int(FinalAmount);
    io.ByteArray(UserData);
    io.String(NetworkData);
    io.Bool(Delivered);
    io.ByteArray(OrderDetails);
    io.String(NetworkOrderId);
    io.Int(LocalCurrencyAmount);
    io.Double(XrefUsd);
    io.Bool(IsMobile);
    io.String(Currency);
    io.String(Country);
    io.Int(ProductId);
    io.Int(Quantity);
    io.Date(DatetimeCreated);
    io.Date(DatetimeModified);
  }
};

// What the network shows of a purchase.
struct OrderDetail : BinaryData<OrderDetail> {
  using BinaryData::BinaryData;
  int32_t OrderDetailId = 0;
  std::string Title, Description, ImageUrl, ProductUrl;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Byte(OrderDetailId);
    io.String(Title);
    io.String(Description);
    io.String(ImageUrl);
    io.String(ProductUrl);
  }
};

struct Product_DTO : BinaryData<Product_DTO> {
  using BinaryData::BinaryData;
  int32_t ProductId = 0, NetworkId = 0, ApplicationId = 0, ProductTypeId = 0;
  std::string Name, Description, Title, TitlePlural, ImageUrl;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Int(ProductId);
    io.Short(NetworkId);
    io.Short(ApplicationId);
    io.Int(ProductTypeId);
    io.String(Name);
    io.String(Description);
    io.String(Title);
    io.String(TitlePlural);
    io.String(ImageUrl);
  }
};

struct ProductPrice_DTO : BinaryData<ProductPrice_DTO> {
  using BinaryData::BinaryData;
  int32_t ProductId = 0;
  std::string CurrencyId;
  int32_t Amount = 0;  // 1: of a single unit, else of a package
  int32_t Value = 0;   // hundredths

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Int(ProductId);
    io.String(CurrencyId);
    io.Int(Amount);
    io.Int(Value);
  }
};

struct UserVariable : BinaryData<UserVariable> {
  using BinaryData::BinaryData;
  int64_t UserId = 0;
  int32_t VariableId = 0;
  std::optional<int64_t> ValueInt;
  std::optional<std::string> ValueString;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(UserId);
    io.Short(VariableId);
    io.Long(ValueInt);
    io.String(ValueString);
  }
};

struct ApplicationUserVariable : BinaryData<ApplicationUserVariable> {
  using BinaryData::BinaryData;
  int64_t UserId = 0;
  int32_t ApplicationId = 0, VariableId = 0;
  std::optional<int64_t> ValueInt;
  std::optional<std::string> ValueString;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(UserId);
    io.Short(ApplicationId);
    io.Short(VariableId);
    io.Long(ValueInt);
    io.String(ValueString);
  }
};

struct Score : BinaryData<Score> {
  using BinaryData::BinaryData;
  int64_t ScoreId = 0;
  int32_t ApplicationId = 0;
  int64_t UserId = 0;
  int32_t ScoreCategory = 0;  // the leaderboard
  Date DatetimeModified;
  int64_t Value = 0;
  Bytes BinData;
  int32_t DaysBefore = 0;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(ScoreId);
    io.Short(ApplicationId);
    io.Long(UserId);
    io.Int(ScoreCategory);
    io.Date(DatetimeModified);
    io.Long(Value);
    io.ByteArray(BinData);
    io.Int(DaysBefore);
  }
};

struct Request_DTO : BinaryData<Request_DTO> {
  using BinaryData::BinaryData;
  int64_t RequestId = 0, SessionId = 0;  // the sender's session
  int64_t ToUserId = 0;
  int32_t RequestTypeId = 0;
  std::string RequestGUID;
  Date Datetime;
  bool Used = false;
  std::string MetricGroup;
  std::optional<std::string> MetricName;
  int64_t DataInt = 0;
  std::optional<Date> ExpirationDatetime;  // none: never
  std::optional<Bytes> UserData;

  template <class IO>
  void Fields(IO& io) {
    io.Version(8, 1);
    io.Long(RequestId);
    io.Long(SessionId);
    io.Long(ToUserId);
    io.Byte(RequestTypeId);
    io.String(RequestGUID);
    io.Date(Datetime);
    io.Bool(Used);
    io.String(MetricGroup);
    io.String(MetricName);
    io.Long(DataInt);
    io.Date(ExpirationDatetime);
    io.ByteArray(UserData);
  }
};

}  // namespace beacon
