/**
 * The storage keys whose values belong to a person although the key has no openid. When another person signs in, these
 * values are set aside, and they are restored when their owner signs in again.
 *
 * An entry that ends in `*` is a prefix. Never list a credential: values are set aside unencrypted.
 */
export const personalKeys: readonly string[] = [
  '_sec_familyPhone',
  'defaultFamily',
  'defaultMember',
  'health_archive_full_v1',
  'is_ambassador',
  'need_guide',
  'onboarding_done',
  'savedAvatar',
  'search_history',
  'temp_scale_body_data',
  'user_info',
  'userInfo',
]
